#pragma once

#include "board/boosters/InGameBooster.h"

/// Shuffles the board.
class DiceBooster final : public InGameBooster {
public:
    static void Describe(Description<DiceBooster>&) {}
    /// A board that can't be shuffled refuses it, so that none is spent for nothing.
    bool DoesWorkOnTargetCell(const Cell& cell) const override;
    void SetBoosterLock(bool state) override;

protected:
    Routine BoosterRoutine(Cell* cell) override;

private:
    bool _isShuffleAnimationLockIncreased = false;
};
