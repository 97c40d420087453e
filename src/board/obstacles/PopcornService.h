#pragma once

#include "app/scopes/ServiceScope.h"

class PopcornItem;

/// Tracks all popcorn in the level. When the last kernel that the goal needs has popped, the rest bursts at once.
class PopcornService final : public LevelSessionScoped<PopcornService> {
public:
    /// Popcorn that plane missiles in flight will hit.
    int PopcornItemHit = 0;

    void AddToPopcornList(PopcornItem& item);
    /// Called after every popped kernel.
    void TryExecuteAll();
    void ResetPlaneMachineHit() { PopcornItemHit = 0; }
    /// True if the missiles in flight will pop all that the goal still needs.
    bool PlaneMachineHitCheck() const;
    void Destroy() override { _popcornItems.clear(); }

private:
    std::vector<Ref<PopcornItem>> _popcornItems;
};
