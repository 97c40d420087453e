/*
 * Specialises the plane machine by overriding its hooks for score, missile template, particle
 * delay and statistics, and leaves the flight itself to the base class.
 */
#pragma once

#include "items/specials/PlaneMachineItem.h"

/// Its missiles clear rows and columns.
class PlaneMachineRocketComboItem final : public PlaneMachineItem {
public:
    static void Describe(Description<PlaneMachineRocketComboItem>& d) { d.Base<PlaneMachineItem>(); }
    Template<PlaneMissileSubItem> GetMissileTemplate() const override;

protected:
    int Score() const override { return ItemScoreConstants::PlaneMachineRocketComboItem; }
    // Ignores its argument: whatever executes it, the glove condition is not met.
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy&) override { return false; }
    float PlaneProgressParticleStartDelay() const override { return 0.3f; }
    void AddUseStatistics() const override;
};
