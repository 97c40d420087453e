#pragma once

#include <string>
#include <vector>

/// A named counting lock that blocks input or logic while above zero. Not a thread lock. Release the very counter you
/// raised: after a retry in the same frame an accessor already answers the new one.
class LockCounter {
public:
    explicit LockCounter(std::string counterName) : _counterName(std::move(counterName)) {}
    LockCounter(const LockCounter&) = delete;

    void Increase() { ++_counter; }
    /// Below zero is reported, not clamped.
    void Decrease();
    /// Callers that hold it themselves pass 1.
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
    /// The members are taken as they are: whoever built the list has already raised them.
    explicit LockCounterGroup(std::vector<LockCounter*> locks = {}) : _locks(std::move(locks)) {}

    void Lock() { _lockCounter.Increase(); }
    /// Raises it once; ignored while the group is not held, and for members.
    void AddLock(LockCounter* newLock);
    void Unlock();

private:
    std::vector<LockCounter*> _locks;
    LockCounter _lockCounter{"LockGroup"};
};
