#include "episodes/tasks/AvailableTaskIndicatorFlowTask.h"

#include "app/scene/SceneManager.h"
#include "episodes/HomeAccess.h"
#include "home/panels/StarPanel.h"

/// How long the home scene slides in.
static double SlideInSeconds() {
    switch (SceneManager::Instance().PreviousSceneEnum) {
        case SceneManager::SceneEnum::GamePlayScene: return 0.5;
        case SceneManager::SceneEnum::Splash: return 0.4;
        default: return 0;
    }
}

Routine AvailableTaskIndicatorFlowTask::Run() {
    // Earlier tasks, such as the flight of a won star, may have taken longer than that.
    const double wait = _laneStartTime + SlideInSeconds() - Time::Game();
    if (wait > 0) co_await Seconds(wait);
    Home::GetStarPanel().UpdateTaskNotification();
}
