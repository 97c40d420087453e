#include "board/StateService.h"
#include "level/Rescues.h"
#include "level/rescue/dialogs/RescueLevelRetryDialog.h"
#include "level/rescue/dialogs/RescueLevelWonDialog.h"
#include "tour/Tour.h"

TEST_F(Tour, Rescue_LavaWon) {
    OpenHome(Rescues::LavaAt);
    Rescues::Offer();
    Tap("PlayButton/Button");
    engine->StepSeconds(1);
    Look("Offer");
    Tap("Body/PlayButton");
    WaitForLevel();
    engine->StepSeconds(1);
    Look("Start");
    Rescues::PlayUntilGoal(*engine, 2);
    engine->StepSeconds(0.25f);
    Look("Flight");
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
}

TEST_F(Tour, Rescue_LavaLost) {
    OpenHome(Rescues::LavaAt);
    RescueApplicationService::Instance().PlayCurrentLevel();
    WaitForLevel();
    Rescues::PlayUntilGoal(*engine, 2);
    Rescues::WaitUntilSecondsLeft(*engine, 3);
    Look("Danger");
    engine->PressBack();
    engine->StepSeconds(1);
    Look("Quit");
    WaitForDialog<RescueLevelRetryDialog>();
    engine->StepSeconds(1);
    Look("Retry");
}

TEST_F(Tour, Rescue_WaterWon) {
    OpenHome(Rescues::WaterAt);
    Rescues::Offer();
    Tap("PlayButton/Button");
    engine->StepSeconds(1);
    Look("Offer");
    Tap("Body/PlayButton");
    WaitForLevel();
    engine->StepSeconds(1);
    Look("Start");
    Rescues::PlayUntilGoal(*engine, 2);
    engine->StepSeconds(0.7f);
    Look("Flight");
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
}

TEST_F(Tour, Rescue_WaterLost) {
    OpenHome(Rescues::WaterAt);
    RescueApplicationService::Instance().PlayCurrentLevel();
    WaitForLevel();
    Rescues::PlayUntilGoal(*engine, 2);
    Rescues::WaitUntilSecondsLeft(*engine, 3);
    Look("Danger");
    engine->PressBack();
    engine->StepSeconds(1);
    Look("Quit");
    WaitForDialog<RescueLevelRetryDialog>();
    engine->StepSeconds(1);
    Look("Retry");
}
