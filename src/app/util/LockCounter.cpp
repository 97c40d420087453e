#include "app/util/LockCounter.h"

#include "analytics/FirebaseService.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/log/LogManager.h"

void LockCounter::Decrease() {
    if (--_counter >= 0) return;
    LogManager::LogError(LogTag::Locking, _counterName + " error, over unblock call!");
    if (!ScopeManager::ApplicationScope()) return;
    FirebaseService::Instance().LogEvent(
        "LockCounterBelowZero",
        {{"LockName", _counterName},
         {"UserFlowState", std::to_string(int(UserFlowStatisticsService::Instance().CurrentState()))}});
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
