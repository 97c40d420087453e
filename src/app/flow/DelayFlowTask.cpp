#include "app/flow/DelayFlowTask.h"

#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"

Routine DelayFlowTask::Run() {
    InputManager* const input =
        SceneManager::Instance().ActiveScene->GetInputManager();  // dies with the scene, as this does
    input->UILock.Increase();
    co_await Seconds(_delay);
    input->UILock.Decrease();
}
