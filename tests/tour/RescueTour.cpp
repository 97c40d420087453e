/*
 * Plays rescue levels from the home scene to a first goal, a win and a loss. PlayUntilGoal carries
 * a level to a given goal, so the looks depend on progress and not on time.
 */
#include "board/StateService.h"
#include "level/Rescues.h"
#include "level/rescue/dialogs/RescueLevelRetryDialog.h"
#include "level/rescue/dialogs/RescueLevelWonDialog.h"
#include "tour/Tour.h"

TEST_F(Tour, Rescue_First) {
    OpenHome(2);
    RescueApplicationService::Instance().PlayCurrentLevel();
    WaitForLevel();
    engine->StepSeconds(1);
    Look("Start");
    Rescues::PlayUntilGoal(*engine, 1);
    Look("Key");
}

TEST_F(Tour, Rescue_Won) {
    // Both kinds of rescue go through the same steps. The wait for home and the check for errors
    // close a round before the next one opens.
    for (const int mainLevel : {Rescues::LavaAt, Rescues::WaterAt}) {
        OpenHome(mainLevel);
        Rescues::Offer();
        Tap("PlayButton/Button");
        engine->StepSeconds(1);
        Look("Offer");
        Tap("Body/PlayButton");
        WaitForLevel();
        engine->StepSeconds(1);
        Look("Start");
        Rescues::PlayUntilGoal(*engine, 2);
        engine->StepSeconds(0.3f);
        Look("Flight");
        // The number of goals is asked for while the level is running, as it belongs to the level
        // being played.
        Rescues::PlayUntilGoal(*engine, RescueLevelService::Instance().GoalCount());
        engine->StepUntil([] { return StateService::Instance().LevelWinFlowStarted; });
        engine->StepSeconds(1.3f);
        Look("Saved");
        WaitForDialog<RescueLevelWonDialog>();
        engine->StepSeconds(3.5f);
        Look("Reward");
        Tap("ContinueButton");
        WaitForHome();
        engine->StepSeconds(3);
        ExpectNoErrors();
    }
}

TEST_F(Tour, Rescue_Lost) {
    for (const int mainLevel : {Rescues::LavaAt, Rescues::WaterAt}) {
        OpenHome(mainLevel);
        RescueApplicationService::Instance().PlayCurrentLevel();
        WaitForLevel();
        Rescues::PlayUntilGoal(*engine, 2);
        // The look needs the last seconds of the clock, so the wait goes by the time left.
        Rescues::WaitUntilSecondsLeft(*engine, 3);
        Look("Danger");
        engine->PressBack();
        engine->StepSeconds(1);
        Look("Quit");
        // No button of the quit dialog is tapped. The retry dialog must follow by itself.
        WaitForDialog<RescueLevelRetryDialog>();
        engine->StepSeconds(1);
        Look("Retry");
        ExpectNoErrors();
    }
}
