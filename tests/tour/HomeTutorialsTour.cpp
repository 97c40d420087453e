/*
 * Walks through the tutorials of the home screen and pictures each step. The base classes bring
 * the game into the state that starts a tutorial, and LookAtEveryStep then follows it to its end.
 * Some tests restart at home or finish the claim afterwards, so that they don't stop in the middle
 * of what the tutorial began.
 */
#include "episodes/tasks/StarTaskDataService.h"
#include "event_ui/achievements/AchievementTutorialDialog.h"
#include "events/LeagueGame.h"
#include "tour/Tour.h"
#include "tutorials/QuestTutorialGame.h"

namespace {

// Adds the pictures to any of the test fixtures below. The base depends on the template argument,
// so its members are only found through this->.
template <class Game> class Looking : public Game {
protected:
    // Follow calls the function at each step, and the wait lets the step's animation settle before
    // the picture.
    void LookAtEveryStep() {
        HomeTutorials::Follow(*this->engine, [this] {
            this->engine->StepSeconds(1.2f);
            this->Look();
        });
    }
};
using HomeTutorialsTour = Looking<WithHomeTutorials<Tour>>;
using LeagueTutorialsTour = Looking<WithLeague<WithHomeTutorials<Tour>>>;
using QuestTutorialsTour = Looking<WithQuestTutorials<Tour>>;

TEST_F(HomeTutorialsTour, HomeTutorial_FirstTaskAndPlayButton) {
    OpenFirstTask();
    LookAtEveryStep();
    WaitForTutorial("Play Button Tutorial");
    LookAtEveryStep();
    RestartAtHome();
}

TEST_F(HomeTutorialsTour, HomeTutorial_SecondTask) {
    OpenSecondTask();
    LookAtEveryStep();
}

TEST_F(HomeTutorialsTour, HomeTutorial_EpisodeComplete) {
    OpenEpisodeComplete();
    LookAtEveryStep();
    FinishClaim(StarTaskDataService::GetTask(1, 5));
}

TEST_F(HomeTutorialsTour, HomeTutorial_Party) {
    OpenParty();
    LookAtEveryStep();
    RestartAtHome();
}

TEST_F(HomeTutorialsTour, HomeTutorial_TeamPage) {
    OpenTeamPage();
    LookAtEveryStep();
}

TEST_F(LeagueTutorialsTour, HomeTutorial_LeaderboardPage) {
    Join();
    // Plays up to three rounds and stops as soon as a tutorial is open at home.
    for (int round = 0; round < 3 && HomeTutorials::Current().empty(); ++round) {
        TutorialService::IsEnabled = false;  // skips the level's own
        StartRound();
        engine->StepSeconds(3);
        // Must be on again before the win, because the tutorial is due on the way back to the home
        // screen.
        TutorialService::IsEnabled = true;
        WinAndLeave();
        engine->StepUntil([] { return !HomeTutorials::Current().empty(); }, 8);
    }
    WaitForTutorial("Leaderboard Page Tutorial");
    LookAtEveryStep();
    EXPECT_TRUE(UserPropertiesDao::Instance().HasKey(Tutorials::DidShowLeaderboardPageTutorialSecondTimeKey));
}

TEST_F(LeagueTutorialsTour, HomeTutorial_Achievements) {
    Join();
    CountWins(AchievementService::UnlockStage);
    TutorialService::IsEnabled = true;
    // Marks the tutorial as not yet shown, right before it is triggered by hand.
    AchievementDataService::SetTutorialShown(false);
    Tutorials::Instance().TryTriggerAchievementButtonTutorial();
    LookAtEveryStep();
    WaitForDialog<AchievementTutorialDialog>();
    RestartAtHome();
}

TEST_F(QuestTutorialsTour, HomeTutorial_TeamQuest) {
    OpenButtonTutorial();
    LookAtEveryStep();
    ContinueToQuestTutorial();
    LookAtEveryStep();
    WaitForBackend();
    WaitForAnimations();
}

}  // namespace
