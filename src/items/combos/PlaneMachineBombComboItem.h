/*
 * Specialises the plane machine by overriding its hooks for score, missile template, particle
 * delay and statistics, and leaves the flight itself to the base class.
 */
#pragma once

#include "items/specials/PlaneMachineItem.h"

/// Its missiles blast like bombs.
class PlaneMachineBombComboItem final : public PlaneMachineItem {
public:
    static void Describe(Description<PlaneMachineBombComboItem>& d) { d.Base<PlaneMachineItem>(); }
    Template<PlaneMissileSubItem> GetMissileTemplate() const override;

protected:
    int Score() const override { return ItemScoreConstants::PlaneMachineBombComboItem; }
    // Ignores its argument: whatever executes it, the glove condition is not met.
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy&) override { return false; }
    float PlaneProgressParticleStartDelay() const override { return 0.3f; }
    void AddUseStatistics() const override;
};
