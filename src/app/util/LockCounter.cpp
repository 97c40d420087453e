/*
 * Counts how often something is blocked and lets go again through tokens. `Hold` raises the
 * counter and gives the token a weak link to `_self`. `Clear` drops `_self`, so older tokens
 * expire and cannot lower a count that was raised afterwards.
 */
#include "app/util/LockCounter.h"

#include "app/AppHost.h"
#include "app/log/LogManager.h"

LockHold& LockHold::operator=(LockHold&& other) noexcept {
    if (this == &other) return *this;
    Release();
    _counter = std::move(other._counter);
    return *this;
}

void LockHold::Release() {
    // The link is emptied before the counter is lowered, so a second `Release` finds nothing to
    // lower.
    if (const auto counter = std::exchange(_counter, {}).lock()) (*counter)->Decrease();
}

LockHold LockCounter::Hold() {
    if (!_self) _self = std::make_shared<LockCounter*>(this);
    Increase();
    LockHold hold;
    hold._counter = _self;
    return hold;
}

void LockCounter::Clear() {
    _counter = 0;
    _self.reset();
}

void LockCounter::Decrease() {
    if (--_counter >= 0) return;
    LogManager::LogError(LogTag::Locking, _counterName + " error, over unblock call!");
    if (AppHost* const host = AppHost::Find()) host->ReportLockBelowZero(_counterName);
}

void LockCounterGroup::AddLock(LockCounter* newLock) {
    if (!newLock || !_lockCounter.IsLocked() || std::find(_locks.begin(), _locks.end(), newLock) != _locks.end())
        return;
    _locks.push_back(newLock);
    newLock->Increase();
}

void LockCounterGroup::Unlock() {
    if (!_lockCounter.IsLocked()) return;
    _lockCounter.Decrease();
    if (_lockCounter.IsLocked()) return;
    for (LockCounter* lock : _locks) lock->Decrease();
}
