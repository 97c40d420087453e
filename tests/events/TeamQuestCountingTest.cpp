// Every kind of quest, fed by what the player really does.

#include "app/scene/SceneManager.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataRules.h"
#include "board/loading/LevelDataService.h"
#include "episodes/EpisodeGame.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "events/DuckRaceGame.h"
#include "events/QuestGame.h"
#include "home/TeamScreens.h"
#include "level/Rescues.h"
#include "level/parties/reflex/ReflexLevelDialogs.h"
#include "level_text/LevelText.h"
#include "parties/PartyGame.h"
#include "parties/PartyRuns.h"
#include "parties/puzzle/PuzzleService.h"
#include "protocol/core/socket/helpLifeRequestRequest.pb.h"

namespace {

class TeamQuestCounting : public WithQuest<PartyGame> {
protected:
    struct Play {
        const char* row;  // the bottom row; its cells 0 and 3 are tapped
        const char* goals = "purple 900";
        int difficulty = LevelDifficulty::Normal;
    };

    /// Opens a level of 20 moves in which only yellow and purple cubes fall, and makes the two taps.
    void Begin(const Play& play) {
        const auto level = std::make_shared<Data::Level::LevelData>(
            LevelText::Read(Format("moves 20\ngoals {0}\ncolours y p\n| y y p p y y |\n| {1} |", play.goals, play.row))
                .level);
        LevelDataRules::Complete(*level);
        level->set_levelno(54);
        level->set_leveldifficulty(play.difficulty);
        LevelDataService::Instance().SetSelectedLevel(54, LevelType::Main);
        LevelDataService::Instance().SetSelectedLevelData(level);
        SceneManager::Instance().OpenGameplayScene();
        ASSERT_TRUE(WaitForLevel());
        for (const int x : {0, 3}) {
            WaitForRest();
            for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
                if (cell->Coordinate.ToVec2() == Vec2(float(x), 0))
                    engine->Tap((cell->FixedPosition + cell->Grid.GridOffset).XY());
        }
        WaitForRest();
    }
    void WaitForRest() {
        engine->StepSeconds(0.5f);
        ASSERT_TRUE(engine->StepUntil([] { return !StateService::Instance().IsAnyLockActive(); }));
    }
    void GoHome() {
        SceneManager::Instance().OpenMainScene();
        ASSERT_TRUE(WaitForHome());
        WaitForBackend();
    }
};

TEST_F(TeamQuestCounting, AWonLevelCountsWhatTheQuestAsksFor) {
    struct Case {
        Type type;
        Play play;
        int progress;
    };
    const Case cases[] = {
        {Type::BlueCube, {"b b b r r g"}, 3},
        {Type::RedCube, {"b b b r r r"}, 3},
        {Type::GreenCube, {"g g b r r g"}, 2},
        {Type::Bomb, {"B o o R o o"}, 1},
        {Type::Rocket, {"R o o B o o"}, 1},
        {Type::Magnet, {"M o o R o o"}, 1},
        {Type::Plane, {"P o o R o o"}, 1},
        {Type::Plane, {"P M o o o o"}, 1},  // the combo's missiles are not planes
        {Type::BombRocket, {"B R o o o o"}, 1},
        {Type::BombRocket, {"R R o o o o"}, 0},
        {Type::BombBomb, {"B B o o o o"}, 1},
        {Type::MagnetRocket, {"M R o o o o"}, 1},
        {Type::MagnetBomb, {"M B o o o o"}, 1},
        {Type::MagnetMagnet, {"M M o o o o"}, 1},
        {Type::PlaneRocket, {"P R o o o o"}, 1},
        {Type::PlaneBomb, {"P B o o o o"}, 1},
        {Type::PlaneMagnet, {"P M o o o o"}, 1},
        {Type::HardLevel, {"b b b r r r", "purple 900", LevelDifficulty::SuperHard}, 1},
        {Type::HardLevel, {"b b b r r r"}, 0},
        {Type::PartyLevel, {"b b b r r r"}, 0},
        {Type::ConsecutiveWin, {"b b b r r r"}, 1},
        {Type::RemainingMoves, {"b b b r r r"}, 18},
        {Type::Star, {"b b b r r r"}, 1},
        {Type::Balloon, {"b b b r r r", "balloon 7, colour-balloon 4, bird 2"}, 11},
        {Type::Bird, {"b b b r r r", "bird 6, bird-house 2, balloon 5"}, 12},
        {Type::Task, {"b b b r r r"}, 0},
    };
    OfferEveryKind(1000);
    OpenQuest();
    for (const auto& [type, play, progress] : cases) {
        SCOPED_TRACE(EnumName(type) + " on " + play.row);
        Hold(Type::Help);
        Hold(type);
        Begin(play);
        EXPECT_EQ(Quest().ActiveQuestProgress(), 0) << "before the win";
        Win();
        engine->Step(2);
        EXPECT_EQ(Quest().ActiveQuestProgress(), progress);
        GoHome();
    }
}

TEST_F(TeamQuestCounting, OnlyTheWinningAttemptCountsAndNewTeamDataLosesNothing) {
    OpenQuest();
    Hold(Type::BlueCube);
    Begin({"b b b r r r"});
    GoHome();
    Begin({"b b r r r r"});
    SocialService::Instance().GetTeamInfo(TeamRules::OpenTeam, {});
    WaitForBackend();
    Win();
    Restart();
    EXPECT_EQ(Quest().ActiveQuestProgress(), 2);
}

TEST_F(TeamQuestCounting, AStreakEndsWithAKilledGameUnlessItIsComplete) {
    OpenQuest();
    Hold(Type::ConsecutiveWin);  // of three
    for (const int streak : {2, 3}) {
        Quest().SetProgress(streak);
        server->SetReachable(false);  // so that the quest is not claimed
        Restart();
        Begin({"b b b r r r"});
        Restart();
        EXPECT_EQ(Quest().ActiveQuestProgress(), streak == 3 ? 3 : 0);
    }
}

TEST_F(TeamQuestCounting, APartyLevelCounts) {
    OpenQuest();
    Hold(Type::PartyLevel);
    const auto party = std::static_pointer_cast<PuzzleParty>(AddParty(PartyType::Puzzle, 1));
    ASSERT_TRUE(PuzzleService::Instance().PlayPuzzleParty(party));
    SceneManager::Instance().OpenGameplayScene();
    ASSERT_TRUE(WaitForLevel());
    Win();
    EXPECT_EQ(Quest().ActiveQuestProgress(), 1);
}

TEST_F(TeamQuestCounting, ARescueLevelCountsAsAPartyLevel) {
    OpenQuest();
    Hold(Type::PartyLevel);
    ASSERT_TRUE(LevelDataService::Instance().SetSelectedLevel(1, LevelType::Rescue));
    SceneManager::Instance().OpenGameplayScene();
    ASSERT_TRUE(WaitForLevel());
    Rescues::PlayUntilGoal(*engine, RescueLevelService::Instance().GoalCount());
    ASSERT_TRUE(engine->StepUntil([] { return StateService::Instance().LevelWinFlowStarted; }));
    EXPECT_EQ(Quest().ActiveQuestProgress(), 1);
}

TEST_F(TeamQuestCounting, AReflexPartyHasNoRemainingMoves) {
    OpenQuest();
    Hold(Type::RemainingMoves);
    StartPartyLevel(PartyType::Reflex, 3);
    ASSERT_TRUE(WaitForLevel());
    PartyRuns::WaitForCountdown(*engine);
    PartyRuns::CatchColors(*engine, 99);
    ASSERT_TRUE(WaitForDialog<ReflexLevelWonDialog>());
    EXPECT_EQ(Quest().ActiveQuestProgress(), 0);
}

TEST_F(TeamQuestCounting, HelpCounts) {
    OpenQuest();
    Hold(Type::Help);
    TeamScreens::TurnTo(*engine, Pages::SocialPageIndex);
    ASSERT_TRUE(engine->StepUntil(TeamScreens::IsChatReady));
    const auto help = [this](size_t mate) {
        server->Get<StandIn::ChatRules>().AskForLives(Teams().TeamOf(UserId())->members[mate]);
        engine->StepSeconds(0.5f);
        Tap("HelpButton");
    };
    help(0);
    engine->StepSeconds(1);
    EXPECT_EQ(Quest().ActiveQuestProgress(), 1);

    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 10}.For<SocketMessages::HelpLifeRequestRequest>());
    help(1);
    TeamScreens::TurnTo(*engine, Pages::EpisodePageIndex);
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
    engine->StepSeconds(11);
    Restart();
    EXPECT_EQ(Quest().ActiveQuestProgress(), 2);
}

using TeamQuestTasks = WithQuest<EpisodeGame>;

TEST_F(TeamQuestTasks, AnyTaskCountsButOnlyTheLastOneIsAMovie) {
    const auto tasks = StarTaskMigrateUtil::GetOrderOfPlay(2);
    OfferQuests({int(Type::Task), int(Type::ShootTheMovie)}, 5);
    OpenEpisode(2, int(tasks.size()) - 3, 30);
    AnnounceQuest();
    const std::pair<Type, int> steps[] = {{Type::Task, 1}, {Type::ShootTheMovie, 0}, {Type::ShootTheMovie, 1}};
    for (size_t i = 0; i < std::size(steps); ++i) {
        const StarActionData& task = *tasks[tasks.size() - 3 + i];
        Hold(steps[i].first);
        BuyOnMap(task.ActionId);
        FinishClaim(task);
        EXPECT_EQ(Quest().ActiveQuestProgress(), steps[i].second) << i;
    }
}

using TeamQuestRace = WithQuest<DuckRaceGame<WholeGame>>;

TEST_F(TeamQuestRace, AWonRaceCounts) {
    OfferQuests({int(Type::DuckRace)}, 2);
    Announce("[1,8]");
    Join();
    Race().SetWelcomeGiftGiven();  // or its dialog comes again
    AnnounceQuest();
    Hold(Type::DuckRace);
    EnterLevel();
    WinAndLeave();
    Tap("ClaimButton");
    Collect();
    EXPECT_EQ(Quest().ActiveQuestProgress(), 1);
}

}  // namespace
