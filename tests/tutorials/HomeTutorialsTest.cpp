#include "app/ReadLog.h"
#include "app/scene/SceneManager.h"
#include "backend/Reinstall.h"
#include "engine/text/Text.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/framework/EpisodeLoaderService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "events/LeagueGame.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "server/InProcessServer.h"
#include "tutorials/HomeTutorialGame.h"
#include "tutorials/dialogs/StarTaskButtonTutorialDialog.h"

namespace {

class HomeTutorialGame : public WithHomeTutorials<EpisodeGame> {
protected:
    void TakeSteps(int count) {
        for (int step = 0; step < count; ++step) {
            const auto place = HomeTutorials::WaitForInvitation(*engine);
            ASSERT_TRUE(place);
            engine->Tap(*place);
            engine->StepSeconds(0.6f);
        }
    }
    /// Returns the tutorial that starts by itself within a few seconds, or an empty string.
    std::string NextTutorial() {
        engine->StepUntil([] { return !HomeTutorials::Current().empty(); }, 4);
        return HomeTutorials::Current();
    }
};

struct Lesson {
    const char* name;
    void (HomeTutorialGame::*open)();
    int taps;
    bool comesAgain;  // after it was interrupted
};
void PrintTo(const Lesson& lesson, std::ostream* out) { *out << lesson.name; }

class EveryHomeTutorial : public HomeTutorialGame, public testing::WithParamInterface<Lesson> {};

INSTANTIATE_TEST_SUITE_P(, EveryHomeTutorial,
                         testing::Values(Lesson{"FirstTask", &HomeTutorialGame::OpenFirstTask, 6, true},
                                         Lesson{"PlayButton", &HomeTutorialGame::OpenPlayButton, 1, true},
                                         Lesson{"SecondTask", &HomeTutorialGame::OpenSecondTask, 3, true},
                                         Lesson{"EpisodeComplete", &HomeTutorialGame::OpenEpisodeComplete, 1, false},
                                         Lesson{"Hammer", &HomeTutorialGame::OpenHammer, 1, true},
                                         Lesson{"Party", &HomeTutorialGame::OpenParty, 2, false},
                                         Lesson{"TeamPage", &HomeTutorialGame::OpenTeamPage, 1, false}),
                         [](const auto& row) { return row.param.name; });

TEST_P(EveryHomeTutorial, TakesOnlyTheTapsItInvitesAndIsShownOnce) {
    (this->*GetParam().open)();
    const std::string name = HomeTutorials::Current();
    const auto tapElsewhere = [this] {
        const DialogBase* const dialog = TopDialog();
        for (const Vec2 place : {Vec2(-4, 8.8f), Vec2(-4.3f, -8.8f), Vec2(4.5f, 8.8f)}) engine->Tap(place);
        engine->PressBack();
        engine->Pause(true);
        engine->Pause(false);
        engine->StepSeconds(0.3f);
        EXPECT_EQ(TopDialog(), dialog);
    };
    EXPECT_EQ(HomeTutorials::Follow(*engine, tapElsewhere), GetParam().taps);
    RestartAtHome();
    EXPECT_NE(NextTutorial(), name);
    ExpectNoErrors();
}

// The home scene is rebuilt when the user changes or the server replaces the save.
TEST_P(EveryHomeTutorial, LeavesNothingBehindAtAnyStep) {
    for (const bool isKilled : {false, true}) {
        for (int step = 0; step < GetParam().taps; ++step) {
            SCOPED_TRACE(Format("{0} before tap {1}", isKilled ? "killed" : "rebuilt", step + 1));
            (this->*GetParam().open)();
            const std::string name = HomeTutorials::Current();
            TakeSteps(step);
            const bool hasBoughtItsTask = name.starts_with("Second") && StarTaskDataService::GetTask(1, 2).Done();
            if (isKilled) {
                RestartAtHome();
            } else {
                SceneManager::Instance().OpenMainScene();
                ASSERT_TRUE(engine->StepUntil([] { return HomeTutorials::Current().empty() && IsAtHome(); }));
            }
            const bool comesAgain = GetParam().comesAgain && !hasBoughtItsTask;
            ASSERT_EQ(NextTutorial(), comesAgain ? name : "");
            if (comesAgain) {
                EXPECT_EQ(HomeTutorials::Follow(*engine), GetParam().taps);
            } else {
                ExpectFreeLocks();
                Tap("StarPanel/TaskButton");
            }
            ExpectNoErrors();
        }
    }
}

TEST_F(HomeTutorialGame, ATutorialThatFailsGivesTheScreenBack) {
    OpenPlayButton();
    EpisodeLoaderService::Instance().DeleteAllEpisodes();  // Orvo is gone
    ASSERT_TRUE(engine->StepUntil([] { return HomeTutorials::Current().empty(); }, 5));
    EXPECT_FALSE(TopDialog());
    EXPECT_EQ(ReadLog("Error | Engine: Play Button Tutorial").size(), 1u);
    Tap("PlayButton/Button");
    EXPECT_TRUE(WaitForLevel());
}

TEST_F(HomeTutorialGame, ADoubleTapSkipsNoneOfOrvosSentences) {
    for (const float gap : {0.25f, 0.4f}) {
        SCOPED_TRACE(gap);
        OpenFirstTask();
        for (const char* const answer : {"Okay!", "Cool!", "Sure!", "Super!"}) {
            const auto place = HomeTutorials::WaitForInvitation(*engine);
            ASSERT_TRUE(place);
            EXPECT_EQ(Shown<StarTaskButtonTutorialDialog>()->ContinueText->GetText(), answer);
            engine->Tap(*place);
            engine->StepSeconds(gap);
            engine->Tap(*place);
        }
    }
}

TEST_F(HomeTutorialGame, ThePlayButtonStartsTheLevelThatOrvoAsksFor) {
    for (const ScreenSize size : {ScreenSize{1080, 1920}, {1536, 2048}}) {
        screen = size;
        OpenPlayButton();
        TakeSteps(1);
        EXPECT_TRUE(WaitForLevel());
    }
}

TEST_F(HomeTutorialGame, AWaitingTasksLocksDoNotBlockTheInvitedTap) {
    for (const auto open : {&HomeTutorialGame::OpenSecondTask, &HomeTutorialGame::OpenTeamPage}) {
        (this->*open)();
        const LockHolds locks = MainSceneStateService::Instance().HoldAllButtonLocks();
        EXPECT_GT(HomeTutorials::Follow(*engine), 0);
        EXPECT_EQ(HomeTutorials::Current(), "");
    }
}

TEST_F(HomeTutorialGame, TheWelcomeDoesNotStartOverTheSecondFilmOnANewDevice) {
    StartServer();
    OpenFirstEpisode(4, 5, {});
    WaitForBackend();
    RestartAfter(Reinstalling(), 60);  // forgets which tutorials were seen
    WaitForBackend();
    RestartAtHome();
    BuyInDialog();
    FinishClaim(StarTaskDataService::GetTask(1, 5));
    EXPECT_EQ(NextTutorial(), "");
    EXPECT_EQ(ShownEpisode().EpisodeNo, 2);
    ExpectNoErrors();
}

TEST_F(HomeTutorialGame, ACoveredPartyEndsThePartyTutorial) {
    WinWithTutorialsAfter(14);
    WaitForTutorial("Party Button Tutorial");
    PassTime(49 * 3600);  // the gift party and its head start are over
    PartyGame::AddParty(PartyType::Reflex, 1, false);
    TakeSteps(1);
    EXPECT_EQ(NextTutorial(), "");
    Tap("Cover/Button");
    engine->StepSeconds(4);
    Tap("Contents/PlayButton");
    EXPECT_TRUE(WaitForLevel());
    ExpectNoErrors();
}

TEST_F(HomeTutorialGame, TheTeamPageIsShownAgainOnceFromLevel100) {
    WinWithTutorialsAfter(99);
    EXPECT_EQ(NextTutorial(), "");

    WinWithTutorialsAfter(100);
    WaitForTutorial("Team Page Tutorial");
    HomeTutorials::Follow(*engine);
    EXPECT_EQ(MainSceneUI::Instance().Pages->CurrentPageIndex, Pages::SocialPageIndex);
    EXPECT_TRUE(UserPropertiesDao::Instance().HasKey("tutorial_team_page_second_time"));

    WinWithTutorialsAfter(101);
    EXPECT_EQ(NextTutorial(), "");
}

using LeagueTutorials = WithLeague<HomeTutorialGame>;

TEST_F(LeagueTutorials, ARebuiltHomeSceneTakesTouchesAndTheyStayDue) {
    Join();
    CountWins(AchievementService::UnlockStage);
    AchievementDataService::SetTutorialShown(false);
    for (const auto trigger :
         {&Tutorials::TryTriggerAchievementButtonTutorial, &Tutorials::TriggerLeaderboardPageTutorial}) {
        TutorialService::IsEnabled = true;
        (Tutorials::Instance().*trigger)();
        ASSERT_TRUE(HomeTutorials::WaitForInvitation(*engine));
        TutorialService::IsEnabled = false;
        SceneManager::Instance().OpenMainScene();
        ASSERT_TRUE(engine->StepUntil([] { return HomeTutorials::Current().empty() && IsAtHome(); }));
    }
    EXPECT_TRUE(AchievementDataService::ShouldShowTutorial());
    EXPECT_FALSE(UserPropertiesDao::Instance().HasKey(Tutorials::DidShowLeaderboardPageTutorialSecondTimeKey));
    StartRound();
    ExpectNoErrors();
}

TEST_F(HomeTutorialGame, APlayerMadeForALevelGetsNoEarlierTutorial) {
    tutorials = true;
    for (const int level : {5, 8, 10, 15, 23, 40}) {
        OpenHome(level);
        EXPECT_EQ(NextTutorial(), "") << level;
    }
}

}  // namespace
