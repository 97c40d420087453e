/*
 * Plays from an empty save to level 15 by following each tutorial that appears, and checks which
 * ones came, at which level and in what order. The test's loop alternates between home, where
 * tutorials are followed and tasks bought, and a level played by PlayLevel(). Both Follow methods
 * note a tutorial's name before tapping through it, and the collected list is compared at the end.
 * Helpers stop their loops on a failure, so that the test ends instead of playing on.
 */
#include "board/StateService.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "episodes/EpisodeGame.h"
#include "episodes/tasks/StarTaskService.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "level/Rescues.h"
#include "parties/PartyGame.h"
#include "parties/PartyRuns.h"
#include "tutorials/FollowHomeTutorial.h"
#include "tutorials/FollowLevelTutorial.h"
#include "tutorials/GameTutorialService.h"

namespace {

bool IsWon() { return StateService::Instance().LevelWinFlowStarted; }

/// A new player who does what the tutorials say. Rescue levels are played to their end; in a main level the goals are
/// completed for the player after a few moves.
class FirstQuarterHour : public EpisodeGame {
protected:
    // Needs an open level, and returns once the player is at home or in the next level with no
    // dialog open.
    void PlayLevel() {
        const bool isMainLevel = LevelDataService::Instance().LevelType == LevelType::Main;
        // A main level gets four moves and is then completed by Win(); another type gets up to
        // eighty to be won by play.
        const int mostMoves = isMainLevel ? 4 : 80;
        SimplePlayer player(1);
        engine->StepSeconds(1.5f);
        FollowLevelTutorials();
        for (int moves = 0; moves < mostMoves && !IsWon(); ++moves) {
            // May be empty when the player finds no move; that round then only follows tutorials,
            // but still counts.
            auto move = player.ChooseMove(*Level::Instance().Grid);
            // A special item on the board replaces the chosen move; with several, the last in cell
            // order is tapped.
            for (const Cell* const cell : Level::Instance().Grid->ExistingCells)  // the plane's tutorial waits for one
                if (cell->CurrentItem() && ItemTypeExtensions::IsSpecialItem(cell->CurrentItem()->ItemType))
                    move = cell->Coordinate;
            if (move) PartyRuns::TapCell(*engine, *move);
            FollowLevelTutorials();
        }
        if (!IsWon()) Win();
        // The condition itself taps the backdrop at each check, which moves the win sequence along
        // until a dialog appears.
        ASSERT_TRUE(engine->StepUntil([this] {
            if (!TopDialog()) TapBackdrop();
            return TopDialog() != nullptr;
        }));
        Tap("ContinueButton");
        ASSERT_TRUE(engine->StepUntil([] { return !TopDialog() && (IsAtHome() || IsInLevel()); }));
    }

    void FollowLevelTutorials() {
        // Tutorials can follow one another, so this ends only after 1.5 seconds in which none is
        // running.
        while (engine->StepUntil(LevelTutorials::IsRunning, 1.5f) && !HasFailure()) {
            Note(GameTutorialService::Instance().CurrentTutorial.lock()->GetTutorialName());
            LevelTutorials::Follow(*engine);
        }
    }

    void FollowHomeTutorials() {
        // Waits longer than the level variant, up to five seconds for each next tutorial.
        while (engine->StepUntil([] { return !HomeTutorials::Current().empty(); }, 5) && !HasFailure()) {
            Note(HomeTutorials::Current());
            HomeTutorials::Follow(*engine);
        }
    }

    // Buys the first active task again and again until its price exceeds the stars: with one star
    // left, a task for two ends the loop.
    void BuyTasks() {
        while (!HasFailure()) {
            const StarTaskService& tasks = StarTaskService::Instance();
            const StarActionData& task = *tasks.GetActiveTasks().front();
            if (task.StarAmount > tasks.GetCurrentStarAmount()) return;
            BuyOnMap(task.ActionId);
            // This type of task brings up home tutorials before its claim can be finished, so they
            // are followed in between.
            if (task.Type == StarActionType::RevealAndNextMovie) FollowHomeTutorials();
            FinishClaim(task);
        }
    }

    void Note(const std::string& tutorial) {
        // The level is the player's current one, which after a win is already the next.
        seen.push_back(Format("{0}: {1}", InventoryService::Instance().CurrentLevel(), tutorial));
    }

    std::vector<std::string> seen;
};

TEST_F(FirstQuarterHour, LeadsFromAnEmptySaveToTheParties) {
    // Has to be set before the game opens.
    tutorials = true;
    OpenAsNewPlayer();
    for (int visits = 0; InventoryService::Instance().CurrentLevel() < 15; ++visits) {
        SCOPED_TRACE(InventoryService::Instance().CurrentLevel());
        // Twenty visits bound the loop, and the message prints the tutorials seen so far.
        ASSERT_TRUE(!HasFailure() && visits < 20) << testing::PrintToString(seen);
        // A won level may lead straight into the next one, so each home step checks where the
        // player is.
        if (IsAtHome()) FollowHomeTutorials();
        if (IsAtHome() && !TopDialog()) {
            BuyTasks();
            ExpectFreeLocks();
            Tap("PlayButton/Button");
            engine->StepSeconds(0.5f);
        }
        // The dialog comes from the tap above or from a tutorial that has already opened it.
        if (IsAtHome() && TopDialog()) Tap("Body/PlayButton");
        ASSERT_TRUE(WaitForLevel());
        PlayLevel();
    }
    // Added only at level 15, so that the party tutorial is the last on the list.
    PartyGame::AddParty(PartyType::Reflex, 1);
    FollowHomeTutorials();

    // A tutorial that directly continues another is followed with it, and not listed.
    const std::vector<std::string> expected = {
        "1: Match Tutorial",
        "2: Rescue Level Tutorial",
        "2: Rocket Tutorial",
        "3: Task Map Button Tutorial",
        "3: Play Button Tutorial",
        "3: Magnet Tutorial",
        "4: Second Task Map Button Tutorial",
        "4: BalloonItem Tutorial",
        "5: Plane Progress Tutorial",
        "6: Move Tutorial",
        "7: CrateItem Tutorial",
        "8: In Game Prelevel Booster Tutorial",
        "9: Hammer Booster Introduction Tutorial",
        "9: Episode Complete Tutorial",
        "9: Hammer Selection Tutorial",
        "11: Wrecking Ball Booster Introduction Tutorial",
        "11: Wrecking Ball Selection Tutorial",
        "13: BirdItem Tutorial",
        "14: Dice Booster Introduction Tutorial",
        "14: Dice Selection Tutorial",
        "15: Party Button Tutorial",
    };
    EXPECT_EQ(seen, expected);
    EXPECT_GE(InventoryService::Instance().GetItemAmount(InventoryType::Episode), 2);
    ExpectNoErrors();
}

}  // namespace
