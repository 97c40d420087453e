#pragma once

#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"

class Cell;
class LockCounter;
class StateService;

/// A booster that the player uses on the board during a level. While it acts it holds the board's locks, each of them
/// once, and lets go of them whichever way it ends.
class InGameBooster : public Component {
public:
    static void Describe(Description<InGameBooster>&) {}

    virtual void Initialize() {}
    virtual bool DoesWorkOnTargetCell(const Cell& cell) const = 0;
    /// False when the cell is refused; otherwise the booster counts as used.
    bool TryUseBooster(Cell& cell);
    /// Held while the booster is selected, and while it acts.
    virtual void SetBoosterLock(bool state) {}
    virtual void ResetBooster() { SetAllLocks(false); }

    void OnDestroy() override { ResetBooster(); }

protected:
    virtual Routine BoosterRoutine(Cell* cell) = 0;

    void SetAllLocks(bool state);
    void SetLogicLock(bool state);
    void SetInputLock(bool state);
    void SetFallLock(bool state);
    /// Raises or lowers the lock of the running attempt unless that is done already.
    static void Hold(bool& held, bool state, LockCounter StateService::* lock);

private:
    bool _isLogicLockIncreased = false, _isInputLockIncreased = false, _isFallLockIncreased = false;
};
