#pragma once

#include <list>

#include "app/scopes/ServiceScope.h"
#include "engine/animation/Tween.h"

class BubbleItem;
class Cell;

/// Bubbles that spill out of a soap into the cells around it. They stand there for the rules at once and are seen
/// flying.
class BubbleItemSpreadSequence {
public:
    /// `center`: in the grid's container.
    BubbleItemSpreadSequence(Vec3 center, const std::vector<Cell*>& cells, std::function<void()> onSequenceComplete);
    /// The attempt ends: the bubbles go, the locks are released.
    void Kill();

private:
    void SetLocks(bool locked);

    std::vector<Ref<BubbleItem>> _spreadingBubbleItems;
    Sequence _spreadSequence;
    bool _locksIncreased = false;
};

class BubbleItemSpreadController final : public LevelSessionScoped<BubbleItemSpreadController> {
public:
    void SpreadBubbleItems(Vec3 center, const std::vector<Cell*>& cells);
    void Destroy() override;

private:
    std::list<std::unique_ptr<BubbleItemSpreadSequence>> _spreadSequences;
};
