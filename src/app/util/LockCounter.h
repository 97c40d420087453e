#pragma once

#include <memory>
#include <string>
#include <vector>

class LockCounter;

/// Keeps a `LockCounter` raised by one until it is released, assigned to or destroyed. Releasing does nothing if the
/// counter was cleared or destroyed in the meantime.
class [[nodiscard]] LockHold {
public:
    LockHold() = default;
    LockHold(LockHold&&) = default;
    LockHold& operator=(LockHold&& other) noexcept;
    ~LockHold() { Release(); }

    void Release();
    bool IsHeld() const { return !_counter.expired(); }

private:
    friend class LockCounter;
    std::weak_ptr<LockCounter*> _counter;
};

/// A named counting lock that blocks input or logic while above zero. Not a thread lock. Release the same counter that
/// you raised: after a retry, an accessor already returns the new one in the same frame.
class LockCounter {
public:
    explicit LockCounter(std::string counterName) : _counterName(std::move(counterName)) {}
    LockCounter(const LockCounter&) = delete;
    LockCounter& operator=(const LockCounter&) = delete;

    /// Raises the lock for as long as the token lives: `const auto hold = lock.Hold();`
    LockHold Hold();
    /// The same for callbacks, which must be copyable. The lock is held until `Release` or the end of the last copy.
    [[nodiscard]] std::shared_ptr<LockHold> HoldShared() { return std::make_shared<LockHold>(Hold()); }

    /// Only for a lock that one object raises and another lowers. Prefer `Hold`.
    void Increase() { ++_counter; }
    /// Going below zero is reported, not clamped.
    void Decrease();
    /// A caller that holds the lock itself passes 1.
    bool IsLocked(int lockCheckCount = 0) const { return _counter > lockCheckCount; }
    /// Sets the count to zero and empties all tokens.
    void Clear();
    int Count() const { return _counter; }
    std::string ToString() const { return std::to_string(_counter); }

private:
    std::string _counterName;
    int _counter = 0;
    std::shared_ptr<LockCounter*> _self;  // what the tokens point to; made by the first `Hold` after a `Clear`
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
