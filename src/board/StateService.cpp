#include "board/StateService.h"

bool StateService::IsAnyLockActive() const {
    return FallExist || MainLoopLock.IsLocked() || LogicLock.IsLocked() || FallLock.IsLocked() ||
           InputLock.IsLocked() || WinLock.IsLocked() || ShuffleAnimationActiveLock.IsLocked();
}
