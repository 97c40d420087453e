#pragma once

#include "app/util/LockCounter.h"

/// One token for several locks: `LockHolds locks(state.LogicLock, state.InputLock);`. See `LockHold`.
class [[nodiscard]] LockHolds {
public:
    LockHolds() = default;
    template <std::same_as<LockCounter>... Locks> explicit LockHolds(Locks&... locks) { (Add(locks), ...); }

    void Add(LockCounter& lock) { _holds.push_back(lock.Hold()); }
    void Release() { _holds.clear(); }

private:
    std::vector<LockHold> _holds;
};
