/*
 * Plays one level of the real game inside a test engine: waits step frames until a condition
 * holds, and moves go in as touches at item positions. Open has to come first, because it creates
 * the engine that the waits and taps use. Win and RunOutOfMoves shorten a level by changing goal
 * or move counts, then go on with real taps.
 */
#pragma once

#include "app/ReadLog.h"
#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "engine/test/TestEngine.h"
#include "game/StudioGame.h"
#include "items/ItemBase.h"

/// The whole game, opened on a level and played by touches.
class PlayedLevel : public testing::Test {
protected:
    struct Screen {
        int width = 1080, height = 1920;
        bool graphics = false;
    };

    void Open(int levelNo) { Open(levelNo, Screen{}); }
    void Open(int levelNo, const Screen& screen) {
        game.FirstLevel = levelNo;
        engine = std::make_unique<TestEngine>(TestEngine::Options{
            .graphics = screen.graphics, .width = screen.width, .height = screen.height, .game = &game});
        // A failure here leaves only Open, not the calling test, since a fatal gtest check returns
        // from its own function.
        ASSERT_TRUE(WaitFor(SceneManager::SceneEnum::GamePlayScene));
        engine->StepSeconds(3);  // the panels slide in
    }
    bool WaitFor(SceneManager::SceneEnum scene) {
        return engine->StepUntil([&] {
            const SceneManager* const scenes = SceneManager::Find();
            return scenes && scenes->ActiveSceneEnum == scene && !scenes->SceneChangeInProgress();
        });
    }

    template <class T> static T* Shown() { return dynamic_cast<T*>(DialogService::Instance().CurrentDialog()); }
    // On a timeout this records a non-fatal failure and returns null, so check the result before
    // using it.
    template <class T> T* WaitForDialog(float seconds = 20) {
        if (!engine->StepUntil([] { return Shown<T>() != nullptr; }, seconds))
            ADD_FAILURE() << "the dialog does not open";
        return Shown<T>();
    }
    void Tap(const ActionButton& button) { engine->Tap(button.Object()->Position().XY()); }

    /// Taps the largest group. False when there is none.
    bool PlayMove() {
        // Only a strictly larger group replaces the best one: of sizes 2, 4 and 4, the first 4 is
        // tapped.
        std::shared_ptr<MatchGroup> best;
        for (Cell* const cell : Level::Instance().Grid->ExistingCells)
            if (cell->CurrentItem() && cell->CurrentItem()->MatchType == MatchType::None)
                continue;
            else if (auto group = MatchService::Instance().GetMatchGroup(*cell);
                     group && (!best || group->MatchItems.size() > best->MatchItems.size()))
                best = group;
        if (!best) return false;
        engine->Tap(best->MatchItems.front()->Object()->Position().XY());
        return true;
    }
    /// With almost all of its goals reached already.
    void Win() {
        // Goals stop at 1, so a goal of 12 is decreased 11 times and real play has to reach the
        // rest. The loop reads Amount through a reference, which is how it sees each decrease.
        LevelGoalService& goals = LevelGoalService::Instance();
        for (const LevelGoalService::LevelGoal& goal : goals.Goals())
            while (goal.Amount > 1) goals.DecreaseGoal(goal.GoalType);
        const bool isWon = engine->StepUntil(
            [this] {
                if (StateService::Instance().LevelWinFlowStarted) return true;
                // Moves wait until no lock is held; a board without a group just lets the frames
                // run on.
                if (!StateService::Instance().IsAnyLockActive()) PlayMove();
                return false;
            },
            60);
        ASSERT_TRUE(isWon);
    }
    void RunOutOfMoves() {
        LeaveMoves(1);
        ASSERT_TRUE(PlayMove());
    }
    static void LeaveMoves(int count) {
        LevelMoveService& moves = LevelMoveService::Instance();
        // With 20 moves left and a count of 1, MovesDone grows by 19.
        moves.MovesDone += moves.MovesLeft() - count;
        moves.UpdateMove();
    }
    static void ExpectFreeLocks() {
        const StateService& state = StateService::Instance();
        for (const LockCounter* lock :
             {&state.MainLoopLock, &state.LogicLock, &state.FallLock, &state.InputLock, &state.WinLock})
            EXPECT_EQ(lock->Count(), 0);
    }

    // Declared before the engine, which holds a pointer to it, so that the engine is destroyed
    // first.
    StudioGame game;
    std::unique_ptr<TestEngine> engine;
};
