#include "episodes/tasks/AvailableTaskIndicatorFlowTask.h"

#include "app/scene/SceneManager.h"
#include "episodes/HomeAccess.h"
#include "home/panels/StarPanel.h"

Routine AvailableTaskIndicatorFlowTask::Run() {
    const SceneManager::SceneEnum previous = SceneManager::Instance().PreviousSceneEnum;
    if (previous == SceneManager::SceneEnum::GamePlayScene) co_await Seconds(0.5f);
    if (previous == SceneManager::SceneEnum::Splash) co_await Seconds(0.4f);
    Home::GetStarPanel().UpdateTaskNotification();
}
