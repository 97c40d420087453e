#pragma once

#include "items/specials/PlaneMachineItem.h"

/// Launches a formation of airplanes, which reports its points itself when it is done.
class DoublePlaneMachineComboItem final : public PlaneMachineItem {
public:
    static void Describe(Description<DoublePlaneMachineComboItem>& d) { d.Base<PlaneMachineItem>(); }
    Template<PlaneAbstractAirplaneSubItem> GetAirplaneTemplate() const override;
    Template<PlaneMissileSubItem> GetMissileTemplate() const override;

protected:
    int Score() const override { return ItemScoreConstants::DoublePlaneMachineComboItem; }
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy&) override { return false; }
    void Execute(const ExecuteBy& executeBy) override;
    void AddUseStatistics() const override;
};
