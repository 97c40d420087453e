#include "app/flow/DelayFlowTask.h"

#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"

Routine DelayFlowTask::Run() {
    InputManager* const input =
        SceneManager::Instance().ActiveScene->GetInputManager();  // destroyed with the scene, like this task
    input->UILock.Increase();
    co_await Seconds(_delay);
    input->UILock.Decrease();
}
