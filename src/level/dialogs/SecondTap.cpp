#include "level/dialogs/SecondTap.h"

#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"
#include "board/StateService.h"

static constexpr float DoubleTapSeconds = 0.3f;

static Routine HoldInput() {
    const LockHold board = StateService::Instance().InputLock.Hold();
    const LockHold buttons = SceneManager::Instance().ActiveScene->GetInputManager()->UILock.Hold();
    co_await Seconds(DoubleTapSeconds);
}

void IgnoreSecondTap() {
    if (ServiceScope* const level = ScopeManager::LevelSessionScope()) level->CreateTask(HoldInput);
}
