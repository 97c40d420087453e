#pragma once

#include "items/planes/PlaneMissileSubItem.h"

/// Launches rockets along the row and the column it hits.
class PlaneMissileRocketSubItem final : public PlaneMissileSubItem {
public:
    static void Describe(Description<PlaneMissileRocketSubItem>& d) { d.Base<PlaneMissileSubItem>(); }

protected:
    bool FindNewTarget() override { return false; }
    void TriggerPlaneEffect() override;
};
