#pragma once

#include "app/ReadLog.h"
#include "app/StudioGame.h"
#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/ActionButton.h"
#include "board/Level.h"
#include "board/LevelMoveService.h"
#include "board/StateService.h"
#include "data/InventoryService.h"
#include "data/LifeService.h"
#include "engine/test/TestEngine.h"

/// The whole game, opened on a level and played by touches.
class PlayedLevel : public testing::Test {
protected:
    struct Screen { int width = 1080, height = 1920; bool graphics = false; };

    void Open(int levelNo) { Open(levelNo, Screen{}); }
    void Open(int levelNo, const Screen& screen) {
        game.FirstLevel = levelNo;
        engine = std::make_unique<TestEngine>(TestEngine::Options{.graphics = screen.graphics, .width = screen.width, .height = screen.height, .game = &game});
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
    template <class T> T* WaitForDialog(float seconds = 20) {
        if (!engine->StepUntil([] { return Shown<T>() != nullptr; }, seconds)) ADD_FAILURE() << "the dialog does not open";
        return Shown<T>();
    }
    void Tap(const ActionButton& button) { engine->Tap(button.Object()->Position().XY()); }

    /// So that the next move is the last one.
    static void LeaveMoves(int count) {
        LevelMoveService& moves = LevelMoveService::Instance();
        moves.MovesDone += moves.MovesLeft() - count;
        moves.UpdateMove();
    }
    static void ExpectFreeLocks() {
        const StateService& state = StateService::Instance();
        for (const LockCounter* lock : {&state.MainLoopLock, &state.LogicLock, &state.FallLock, &state.InputLock, &state.WinLock}) EXPECT_EQ(lock->Count(), 0);
    }

    StudioGame game;
    std::unique_ptr<TestEngine> engine;
};
