/*
 * Plays reflex levels on the real board and checks the score, lives, target colour and countdown
 * lengths. The level's service holds the state, and the tests change it by tapping cells through
 * the PartyRuns helpers or by letting time pass. Taps score only from the moment the countdown
 * runs, so a test waits for that before it catches colours; the first level, run by the tutorial,
 * is the exception. One more test needs no game at all and feeds a countdown schedule by hand.
 */
#include "analytics/SentEvents.h"
#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataService.h"
#include "engine/render/SpriteRenderer.h"
#include "items/ItemBase.h"
#include "level/parties/reflex/LevelReflexPartyTutorialService.h"
#include "level/parties/reflex/ReflexLevelDialogs.h"
#include "level/parties/reflex/TopPanelControllerReflexParty.h"
#include "parties/PartyGame.h"
#include "parties/PartyRuns.h"
#include "parties/reflex/ReflexPartyService.h"
#include "play_levels/PartyPlayers.h"
#include "protocol/level/LevelData.pb.h"

using namespace PartyRuns;

namespace {

class ReflexLevel : public PartyGame {
protected:
    static LevelReflexPartyService& Reflex() { return LevelReflexPartyService::Instance(); }
    // Counts the hearts that the panel really shows, so that the display is checked apart from the
    // number in the service.
    static int HeartsShown() {
        return int(std::ranges::count_if(Reflex().ReflexTopPanel->Lives,
                                         [](const auto& heart) { return heart->Object()->IsActive(); }));
    }
    void WaitForLives(int lives) {
        ASSERT_TRUE(engine->StepUntil([lives] { return Reflex().Life == lives; }, 30));
    }
};

}  // namespace

// An entry "3.5-2" means 3.5 seconds for two rounds. A success moves one round on and stays on the
// last one, as the four 1.5 in a row show. A failure goes back to the start of the previous entry,
// not just one round: from the end of the 1.5 rounds it lands on 2, then on the first 3.5. That is
// why the success after it still gives 3.5.
TEST(ReflexCountdownSchedule, SuccessesShortenItAndFailuresLengthenIt) {
    Data::Level::LevelData level;
    for (const char* const entry : {"3.5-2", "2-1", "1.5-3"}) level.add_reflexcountdowns(entry);
    ReflexCountdownSchedule schedule(level);
    EXPECT_EQ(schedule.CountdownData, "3.5-2,2-1,1.5-3");

    std::vector<float> seconds;
    for (const char outcome : std::string_view("+-++++++--+")) {
        outcome == '+' ? schedule.IncreaseCountdownIndex() : schedule.DecreaseCountdownIndex();
        seconds.push_back(schedule.Seconds());
    }
    EXPECT_EQ(seconds, (std::vector<float>{3.5f, 3.5f, 3.5f, 2, 1.5f, 1.5f, 1.5f, 1.5f, 2, 3.5f, 3.5f}));
}

TEST_F(ReflexLevel, AStreakDoublesTheScoreUntilTimeRunsOut) {
    OpenPartyLevel(PartyType::Reflex, 3);
    engine->StepSeconds(1.5f);
    // Tapped before the start on purpose: even a right match must leave the score at 0.
    TapCell(*engine, *ChooseReflexMove(Reflex().TargetMatchType));
    EXPECT_EQ(Reflex().Score, 0) << "the board takes taps before the start";
    WaitForCountdown(*engine);
    CatchColors(*engine, 6);
    EXPECT_EQ(Reflex().Score, 6);

    // Another colour neither scores nor breaks the streak.
    const MatchType target = Reflex().TargetMatchType;
    engine->StepSeconds(0.6f);
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (cell->CurrentItem() && cell->CurrentItem()->MatchType != target && cell->Coordinate.y == 7)
            TapCell(*engine, cell->Coordinate);
    EXPECT_EQ(std::tuple(Reflex().Score, Reflex().Life, Reflex().TargetMatchType), std::tuple(6, 5, target));
    // The streak now pays double: two matches bring four points, from 6 to 10.
    CatchColors(*engine, 2);
    EXPECT_EQ(Reflex().Score, 10);

    // No taps are made here, so the countdown runs out and takes a life. The streak is lost with
    // it, and the next match is worth one point again, from 10 to 11.
    WaitForLives(4);
    EXPECT_EQ(HeartsShown(), 4);
    CatchColors(*engine, 1);
    EXPECT_EQ(Reflex().Score, 11);
}

TEST_F(ReflexLevel, TheLastLifeEndsItEvenBehindTheQuitDialog) {
    OpenPartyLevel(PartyType::Reflex, 3);
    WaitForCountdown(*engine);
    CatchColors(*engine, 2);
    engine->PressBack();
    WaitForDialog<ReflexLevelQuitDialog>();
    // Time goes on behind the open dialog, so the remaining lives run out without a tap.
    WaitForLives(0);
    EXPECT_TRUE(StateService::Instance().InputLock.IsLocked());
    engine->StepSeconds(0.2f);
    Tap(*Shown<ReflexLevelQuitDialog>()->QuitButton);  // too late to quit
    WaitForDialog<ReflexLevelRetryDialog>();
    engine->StepSeconds(1);
    // The end of the lives and the tap on quit both try to end the level, but only one report may
    // be sent.
    EXPECT_EQ(SentEvents("LevelEnd").size(), 1u);
    const Json report = SentEvents("LevelEnd").back().data;
    EXPECT_EQ(report["reflex_current_score"].Integer(), 2);
    // The fallback of -1 keeps a missing field from passing as the expected 0.
    EXPECT_EQ(report["reflex_remaining_life"].Integer(-1), 0);

    Tap("RetryButton");
    WaitForCountdown(*engine);
    EXPECT_EQ(std::pair(Reflex().Score, HeartsShown()), std::pair(0, 5));
    // Losing all lives doesn't use up the party: after the retry it can still be played.
    EXPECT_TRUE(ReflexPartyService::Instance().CurrentReflexParty->IsAvailable());
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(ReflexLevel, TheFirstLevelTeachesPurpleAndYellowWithoutTimeLimit) {
    OpenPartyLevel(PartyType::Reflex, 1);
    engine->StepSeconds(1);
    EXPECT_EQ(Reflex().TargetMatchType, MatchType::Purple);
    TapCell(*engine, {3, 5});
    // The cast to a reference throws if the level is not run by the tutorial's service.
    dynamic_cast<LevelReflexPartyTutorialService&>(Reflex()).PlayFakeCountdown(1);
    engine->StepSeconds(5);
    // One tap on the purple group gave all 6 points. Five seconds later no life is lost, as the
    // lesson has no time limit.
    EXPECT_EQ(std::tuple(Reflex().Score, Reflex().Life, Reflex().TargetMatchType), std::tuple(6, 5, MatchType::Yellow));
    for (int x = 2; x <= 5; ++x)  // the tutorial lights these cells
        for (int y = 4; y <= 7; ++y)
            EXPECT_EQ(Level::Instance().Grid->Item(x, y)->CurrentItem()->MatchType, MatchType::Yellow);

    TapCell(*engine, {2, 4});
    EXPECT_EQ(Reflex().Score, 12);
    WaitForCountdown(*engine);
    // The 12 points of the lesson are wiped when the real game starts, and the first match counts
    // from 0.
    EXPECT_EQ(Reflex().Score, 0);
    CatchColors(*engine, 1);
    EXPECT_EQ(Reflex().Score, 1);
}

TEST_F(ReflexLevel, EveryLevelCanBeSelectedAndLeavesTimeToReact) {
    OpenHome(PlayerLevel);
    for (const int levelNo : ReflexPartyService::Instance().LevelIndexes()) {
        ASSERT_TRUE(LevelDataService::Instance().SetSelectedLevel(levelNo, LevelType::Reflex)) << levelNo;
        // std::stof stops at the dash, so "3.5-2" is read as 3.5 seconds and the number of rounds
        // is ignored.
        for (const std::string& entry : LevelDataService::Instance().SelectedLevelData()->reflexcountdowns())
            EXPECT_GE(std::stof(entry), 1.2f) << levelNo;
    }
}
