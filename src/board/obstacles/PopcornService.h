#pragma once

#include "app/scopes/ServiceScope.h"

class PopcornItem;

/// Knows all popcorn of the level: when the last kernel that the goal asks for has popped, the rest of it bursts
/// together.
class PopcornService final : public LevelSessionScoped<PopcornService> {
public:
    /// Popcorn that plane missiles in flight will hit.
    int PopcornItemHit = 0;

    void AddToPopcornList(PopcornItem& item);
    /// After every kernel.
    void TryExecuteAll();
    void ResetPlaneMachineHit() { PopcornItemHit = 0; }
    /// Missiles in flight will pop all that the goal still asks for.
    bool PlaneMachineHitCheck() const;
    void Destroy() override { _popcornItems.clear(); }

private:
    std::vector<Ref<PopcornItem>> _popcornItems;
};
