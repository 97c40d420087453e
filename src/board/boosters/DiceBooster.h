#pragma once

#include "board/boosters/InGameBooster.h"

/// Shuffles the board.
class DiceBooster final : public InGameBooster {
public:
    static void Describe(Description<DiceBooster>&) {}
    /// Returns false if the board can't be shuffled, so that the booster isn't wasted.
    bool DoesWorkOnTargetCell(const Cell& cell) const override;
    void SetBoosterLock(bool state) override;

protected:
    Routine BoosterRoutine(Cell* cell) override;

private:
    LockHold _shuffleAnimationHold;
};
