#pragma once

#include <list>

#include "app/scopes/ServiceScope.h"
#include "app/util/LockHolds.h"
#include "engine/animation/Tween.h"

class BubbleItem;
class Cell;

/// Bubbles that spill out of a soap into the surrounding cells. They occupy their cells at once; the flight is only
/// visual.
class BubbleItemSpreadSequence {
public:
    /// `center`: in the grid's container.
    BubbleItemSpreadSequence(Vec3 center, const std::vector<Cell*>& cells, std::function<void()> onSequenceComplete);
    /// Removes the bubbles and releases the locks when the attempt ends.
    void Kill();

private:
    std::vector<Ref<BubbleItem>> _spreadingBubbleItems;
    Sequence _spreadSequence;
    LockHolds _locks;
};

class BubbleItemSpreadController final : public LevelSessionScoped<BubbleItemSpreadController> {
public:
    void SpreadBubbleItems(Vec3 center, const std::vector<Cell*>& cells);
    void Destroy() override;

private:
    std::list<std::unique_ptr<BubbleItemSpreadSequence>> _spreadSequences;
};
