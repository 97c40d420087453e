#include "app/flow/DelayFlowTask.h"

#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"

Routine DelayFlowTask::Run() {
    const auto hold = SceneManager::Instance().ActiveScene->GetInputManager()->UILock.Hold();
    co_await Seconds(_delay);
}
