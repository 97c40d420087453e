#include "board/boosters/InGameBooster.h"

#include "board/StateService.h"
#include "device/HapticFeedbackService.h"

bool InGameBooster::TryUseBooster(Cell& cell) {
    if (!DoesWorkOnTargetCell(cell)) return false;
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    ScopeManager::LevelSessionScope()->CreateTask([this, cell = &cell]() -> Routine { return BoosterRoutine(cell); },
                                                  true, {}, [this] { ResetBooster(); });
    return true;
}

void InGameBooster::Hold(bool& held, bool state, LockCounter StateService::* lock) {
    StateService* const locks = StateService::Find();
    if (held == state) return;
    held = state;
    if (!locks) return;  // the locks were destroyed with the attempt
    if (state)
        (locks->*lock).Increase();
    else
        (locks->*lock).Decrease();
}

void InGameBooster::SetLogicLock(bool state) { Hold(_isLogicLockIncreased, state, &StateService::LogicLock); }
void InGameBooster::SetInputLock(bool state) { Hold(_isInputLockIncreased, state, &StateService::InputLock); }
void InGameBooster::SetFallLock(bool state) { Hold(_isFallLockIncreased, state, &StateService::FallLock); }
void InGameBooster::SetAllLocks(bool state) {
    SetLogicLock(state);
    SetInputLock(state);
    SetFallLock(state);
    SetBoosterLock(state);
}
