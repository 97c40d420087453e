#pragma once

#include <string>
#include <vector>

/// A named counting lock that blocks input or logic while above zero. Not a thread lock. Release the same counter that
/// you raised: after a retry, an accessor already returns the new one in the same frame.
class LockCounter {
public:
    explicit LockCounter(std::string counterName) : _counterName(std::move(counterName)) {}
    LockCounter(const LockCounter&) = delete;

    void Increase() { ++_counter; }
    /// Going below zero is reported, not clamped.
    void Decrease();
    /// A caller that holds the lock itself passes 1.
    bool IsLocked(int lockCheckCount = 0) const { return _counter > lockCheckCount; }
    void Clear() { _counter = 0; }
    int Count() const { return _counter; }
    std::string ToString() const { return std::to_string(_counter); }

private:
    std::string _counterName;
    int _counter = 0;
};

/// Lets several holders share member locks that are lowered once, when the last holder lets go. Serves one use.
class LockCounterGroup {
public:
    /// The caller must already have raised the member locks.
    explicit LockCounterGroup(std::vector<LockCounter*> locks = {}) : _locks(std::move(locks)) {}

    void Lock() { _lockCounter.Increase(); }
    /// Raises the lock and adds it. Ignored if the group is not held or the lock is already a member.
    void AddLock(LockCounter* newLock);
    void Unlock();

private:
    std::vector<LockCounter*> _locks;
    LockCounter _lockCounter{"LockGroup"};
};
