/*
 * Plays rescue levels in the whole game and checks their offer, countdown, rising water or lava,
 * retries and reports. The fixture goes from home through the offer dialog into the level; the
 * tests then step frames and read the services and the scene. Replaced level data has to be
 * written while the player is still at home, before the play button loads it. The last test needs
 * no whole game: it runs rescue items on small boards written as text.
 */
#include "analytics/SentEvents.h"
#include "app/files/FileService.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/loading/LevelDataService.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "device/AudioService.h"
#include "engine/platform/Files.h"
#include "game/WholeGame.h"
#include "items/ItemBase.h"
#include "level/Rescues.h"
#include "level/rescue/RescueLevelIndexes.h"
#include "level/rescue/dialogs/RescueLevelInfoDialog.h"
#include "level/rescue/dialogs/RescueLevelRetryDialog.h"
#include "level/rescue/dialogs/RescueLevelWonDialog.h"
#include "level/rescue/scene/RescueLevelLavaContainer.h"
#include "protocol/MessageCodec.h"
#include "protocol/level/LevelData.pb.h"

namespace {

class Rescue : public WholeGame {
protected:
    // Offer has to run between reaching home and the tap, because it makes the rescue due again
    // and refreshes the button that then opens the dialog.
    void OpenOffer(int mainLevel) {
        OpenHome(mainLevel);
        Rescues::Offer();
        Tap("PlayButton/Button");
        WaitForDialog<RescueLevelInfoDialog>();
    }
    void OpenRescue(int mainLevel) {
        OpenOffer(mainLevel);
        Tap("Body/PlayButton");
        ASSERT_TRUE(WaitForLevel());
    }

    /// Puts a file in front of the shipped one. Call it at home.
    static void ReplaceLevel(const char* name, const std::function<void(Data::Level::LevelData&)>& change) {
        // Starts from the shipped level and encodes it again after the change, so a test differs
        // from the real level only in the fields that it sets.
        const auto level = FileService::Instance().LoadLevel(name, FileService::PartyLevelsFolder(), false);
        change(*level);
        FileService::Instance().TryLoadAbTestLevels(true);
        Files::Write(FileService::AbTestLevelsParentDirectory() + "/AbTestLevels1/" + name, Protocol::Encode(*level));
    }

    static RescueLevelService& Service() { return RescueLevelService::Instance(); }
    // Dereferences the service's container, so call it, RiserY and OrvoY only inside a rescue
    // level.
    static RescueLevelContainer& Scene() { return *Service().RescueLevelContainer; }
    static float RiserY() { return Scene().RiserPrefab->Position().y; }
    static float OrvoY() { return Scene().OrvoPrefab->Position().y; }
    static bool IsDue() { return RescueApplicationService::Instance().ShouldPlayRescueLevel(); }
    static int Coins() { return InventoryService::Instance().GetItemAmount(InventoryType::Coin); }
    static int Lives() { return LifeService::Instance().CurrentLifeAmount(); }
    static std::string Selected() { return LevelDataService::Instance().SelectedLevelInfo(); }
};

TEST_F(Rescue, IsOfferedOnceAfterTheLevelBeforeIt) {
    OpenLevel(23);
    WinAndLeave();
    EXPECT_TRUE(IsDue());
    RescueApplicationService::Instance().PlayCurrentLevel();
    WaitForLevel();
    EXPECT_EQ(Selected(), "Party_Rescue 13");
    // The attempt is neither won nor lost at this point; having started it is enough to use up the
    // offer.
    Restart();
    EXPECT_FALSE(IsDue());
    EXPECT_TRUE(SentEvents("LevelEnd").back().data.Has("rescue_theme"))
        << "closing the game reports the attempt in full";
}

TEST_F(Rescue, CanBeSkipped) {
    OpenOffer(Rescues::LavaAt);
    Tap("SkipButton");
    // The same button as in OpenOffer, but with the offer skipped it starts the main level.
    Tap("PlayButton/Button");
    WaitForLevel();
    EXPECT_EQ(Selected(), "Level 18");
}

// New players learn there how to rescue: any match that they can make moves a key.
TEST_F(Rescue, TheFirstBoardHasMatchesOnlyBelowKeys) {
    OpenRescue(2);
    const Grid& grid = *Level::Instance().Grid;
    // Rows count upwards, so adding 1 to y gives the cell above. The null check covers items in
    // the top row.
    const auto isBelowKey = [&](const ItemBase* item) {
        const Cell* const above = grid.Item(item->LogicalCell()->Coordinate + GridPoint{0, 1});
        return above && above->LogicalItem() && above->LogicalItem()->ItemType == ItemType::GiantKeyItem;
    };
    // Counts matching cells directly below a key, not groups: a group of three with two cells
    // under a key adds 2.
    int keysMoved = 0;
    for (const Cell* const cell : grid.ExistingCells) {
        const auto group = MatchService::Instance().GetMatchGroup(*grid.Item(cell->Coordinate));
        if (!group) continue;
        EXPECT_TRUE(std::ranges::any_of(group->MatchItems, isBelowKey)) << cell->Coordinate.x << cell->Coordinate.y;
        keysMoved += isBelowKey(cell->LogicalItem());
    }
    EXPECT_GE(keysMoved, 2);
}

TEST_F(Rescue, ARefusedLevelKeepsThePlayerAtHomeAndTheOfferOpen) {
    OpenOffer(Rescues::LavaAt);
    ReplaceLevel("RescueLevel004.tessar", [](auto& level) { level.set_rescuelevelduration(0); });
    const int coins = Coins(), lives = Lives();
    Tap("Body/PlayButton");
    // Gives a wrongly accepted level time to start; directly after the tap the player would still
    // be at home either way.
    engine->StepSeconds(1);
    EXPECT_TRUE(IsAtHome());
    EXPECT_TRUE(IsDue());
    EXPECT_EQ(std::pair(Coins(), Lives()), std::pair(coins, lives));
    Tap("SkipButton");
}

TEST_F(Rescue, ANewPlayerGoesFromLevel1ThroughTheFirstRescueToLevel2) {
    OpenAsNewPlayer();
    WinAndLeave();
    ASSERT_EQ(Selected(), "Party_Rescue 1");
    const auto song = Load<AudioClip>("Audio/Music/rescue_level");
    EXPECT_TRUE(engine->StepUntil([&] { return AudioService::Instance().PlayingSong() == song.Get(); }, 1));
    const int coins = Coins(), lives = Lives();
    Rescues::PlayUntilGoal(*engine, 3);
    engine->StepSeconds(0.3f);
    EXPECT_FALSE(StateService::Instance().LevelWinFlowStarted) << "the last key is still in the air";

    engine->StepUntil([] { return StateService::Instance().LevelWinFlowStarted; });
    // Back is pressed in every frame until some dialog is on top. If the win flow let the player
    // quit, another dialog would come up first and the cast below would fail.
    engine->StepUntil([&] {
        engine->PressBack();
        return TopDialog() != nullptr;
    });
    ASSERT_TRUE(dynamic_cast<RescueLevelWonDialog*>(TopDialog())) << "a won level can't be given up";
    EXPECT_EQ(std::pair(Coins(), Lives()), std::pair(coins + 100, lives));
    const Json report = SentEvents("LevelEnd").back().data;
    EXPECT_EQ(report["rescue_theme"].Text(), "Water");
    EXPECT_EQ(report["rescue_current_goal"].Integer(), 3);
    Tap("ContinueButton");
    engine->StepSeconds(1);
    WaitForLevel();
    EXPECT_EQ(Selected(), "Level 2");
    ExpectNoErrors();
}

TEST_F(Rescue, TheLavaReachesOrvoWhenTheTimeIsUpAndARetryIsFree) {
    OpenRescue(Rescues::LavaAt);
    const float startY = OrvoY();
    Rescues::PlayUntilGoal(*engine, 1);
    Rescues::WaitUntilSecondsLeft(*engine, 0);
    EXPECT_TRUE(StateService::Instance().InputLock.IsLocked());
    // CurrentGoalIndex counts the slots taken, so after one goal Orvo stands at Goals.at(0). At
    // least one goal has to be reached before this line, or the index would be out of range.
    EXPECT_NEAR(OrvoY(), Scene().Goals.at(size_t(Service().CurrentGoalIndex() - 1))->Object()->Position().y, 0.01f);
    EXPECT_NEAR(RiserY(), dynamic_cast<RescueLevelLavaContainer&>(Scene()).OrvoFeet->Position().y, 0.02f);

    WaitForDialog<RescueLevelRetryDialog>();
    Tap("RetryButton");
    engine->StepSeconds(0.5f);
    EXPECT_EQ(Service().CurrentGoalIndex(), 0);
    // Only half a second has passed since the tap, so a value below 1 shows that the countdown
    // began anew.
    EXPECT_LT(Service().RescueTime(), 1);
    EXPECT_FLOAT_EQ(OrvoY(), startY);
    EXPECT_EQ(Lives(), LifeService::MaxLifeAmount);
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(Rescue, TheWaterRisesToASingleLockHoweverLittleTimeIsLeft) {
    for (const float secondsLeft : {4.0f, 1.0f, 0.3f}) {
        SCOPED_TRACE(secondsLeft);
        OpenOffer(Rescues::WaterAt);
        ReplaceLevel("RescueLevel003.tessar", [](auto& level) {
            // The limit lies above the longest secondsLeft, so each run first lets time pass:
            // about 2, 5 and 5.7 seconds for 4, 1 and 0.3 left.
            level.set_rescuelevelduration(6);
            level.mutable_goaldata(0)->set_amount(1);
        });
        Tap("Body/PlayButton");
        WaitForLevel();
        Rescues::WaitUntilSecondsLeft(*engine, secondsLeft);
        Service().OnCountdownUpdated();
        engine->StepUntil([] { return Service().IsTimerRunOut(); });
        EXPECT_NEAR(RiserY(), Scene().RescueLevelGoalContainer->Position().y, 0.1f);
        EXPECT_LT(OrvoY(), RiserY());
        // GetNextGoal moves on with each call, so the order counts: the first call hands out the
        // single goal, the second finds none.
        EXPECT_NE(Service().GetNextGoal(), nullptr);
        EXPECT_EQ(Service().GetNextGoal(), nullptr);
        ExpectNoErrors();
    }
}

TEST_F(Rescue, QuittingEndsTheLevelOnlyOnce) {
    OpenRescue(Rescues::WaterAt);
    Rescues::WaitUntilSecondsLeft(*engine, 3);
    engine->PressBack();
    Tap("Body/QuitButton");
    const DialogBase* const retry = WaitForDialog<RescueLevelRetryDialog>();
    const float riserY = RiserY();
    // Longer than the 3 seconds that were left, so a countdown still running would end the level
    // again, with a second report and a moved riser.
    engine->StepSeconds(5);
    EXPECT_EQ(TopDialog(), retry);
    EXPECT_EQ(RiserY(), riserY);
    EXPECT_EQ(SentEvents("LevelEnd").size(), 1u);
}

TEST_F(Rescue, ARetryDuringAFlightLeavesNothingBehind) {
    for (const int mainLevel : {Rescues::WaterAt, Rescues::LavaAt}) {
        OpenRescue(mainLevel);
        // With 0 frames the retry comes in the very frame in which the slot is taken, with 10 and
        // 45 later on. The level is not reopened in between, so a lock leaked by one retry would
        // still be held after the next.
        for (const int frames : {0, 10, 45}) {
            Rescues::PlayUntilGoal(*engine, 1);
            for (int i = 0; i < frames; ++i) engine->Step();
            Level::Instance().Retry();
            engine->StepSeconds(1.5f);
            EXPECT_EQ(Service().CurrentGoalIndex(), 0);
            ExpectFreeLocks();
        }
        ExpectNoErrors();
    }
}

TEST_F(Rescue, ATutorialCostsNoTime) {
    OpenRescue(Rescues::WaterAt);
    engine->StepSeconds(1);
    Service().OnTutorialStarted();
    const float riserY = RiserY();
    engine->StepSeconds(1);
    bool isFinished = false;
    Service().OnTutorialFinished([&] { isFinished = true; });
    ASSERT_TRUE(engine->StepUntil([&] { return isFinished; }));
    EXPECT_EQ(RiserY(), riserY);
    engine->StepSeconds(1);
    // Two seconds were stepped before the tutorial's end and one after it, yet RescueTime is about
    // 1: only the last second counts.
    EXPECT_NEAR(Service().RescueTime(), 1, 0.05f);
    EXPECT_GT(RiserY(), riserY);
}

TEST_F(Rescue, EveryOfferHasALevelWithRoomForTheScene) {
    constexpr int sceneColumns = 3;
    OpenHome(3);
    for (const auto& [mainLevel, rescueLevel] : RescueLevelIndexes) {
        SCOPED_TRACE(rescueLevel);
        ASSERT_TRUE(LevelDataService::Instance().SetSelectedLevel(rescueLevel, LevelType::Rescue));
        const auto& level = *LevelDataService::Instance().SelectedLevelData();
        EXPECT_EQ(level.move(), 999);
        // Fatal, because the loop below reads columns by index.
        ASSERT_EQ(level.width(), LevelDataService::MaxLevelWidth);
        for (int x = 0; x < sceneColumns; ++x)
            for (const auto& cell : level.columndata(x).celldata()) EXPECT_FALSE(cell.exist());
    }
}

TEST(RescueItems, LeaveWhenTheyRestUncoveredInTheLowestCell) {
    struct Case {
        const char *before, *after;
        int tapY;
    };
    // Rows are written from the top, while tapY counts from the bottom, so each tap hits the right
    // r of the pair. In the third case T drops by one row but comes to rest on g, and therefore
    // stays.
    const Case cases[] = {
        {"- ./K ./r r", "../../..", 0},
        {"- ./T ./r r/# g", "../../../#g", 1},
        {"- ./T ./r r/g g", "../T./T./gg", 1},
    };
    for (const auto& [before, after, tapY] : cases) {
        SCOPED_TRACE(before);
        TestLevel level(before);
        level.Tap(1, tapY);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), after);
    }

    // K is in the lowest row from the start, but does not leave while v is on it. Tapping the r
    // pair beside it clears v, and then K goes without having to fall.
    TestLevel level("- . ./Kv r r");
    level.RunUntilSettled();
    EXPECT_NE(level.Picture(), ".../.rr");
    level.Tap(1, 0);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), ".../...");
}

}  // namespace
