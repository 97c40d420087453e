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

void InGameBooster::Hold(LockHold& hold, bool state, LockCounter StateService::* lock) {
    if (!state) return hold.Release();
    if (StateService* const locks = StateService::Find()) hold = (locks->*lock).Hold();
}

void InGameBooster::SetLogicLock(bool state) { Hold(_logicHold, state, &StateService::LogicLock); }
void InGameBooster::SetInputLock(bool state) { Hold(_inputHold, state, &StateService::InputLock); }
void InGameBooster::SetFallLock(bool state) { Hold(_fallHold, state, &StateService::FallLock); }
void InGameBooster::SetAllLocks(bool state) {
    SetLogicLock(state);
    SetInputLock(state);
    SetFallLock(state);
    SetBoosterLock(state);
}
