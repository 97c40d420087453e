#pragma once

#include "app/util/LockCounter.h"
#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"

class Cell;
class StateService;

/// A booster that the player uses on the board during a level. While it acts it holds each of the board's locks once,
/// and releases them however it ends.
class InGameBooster : public Component {
public:
    static void Describe(Description<InGameBooster>&) {}

    virtual void Initialize() {}
    virtual bool DoesWorkOnTargetCell(const Cell& cell) const = 0;
    /// Returns false if it can't be used on the cell; otherwise the booster counts as used.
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
    /// Takes or releases a lock of the current attempt, unless it is already in that state.
    static void Hold(LockHold& hold, bool state, LockCounter StateService::* lock);

private:
    LockHold _logicHold, _inputHold, _fallHold;
};
