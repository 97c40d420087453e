/*
 * Overrides a missile's hit to reach the cells around its target, and answers each search for a
 * new target with no.
 */
#pragma once

#include "items/planes/PlaneMissileSubItem.h"

/// Hits five by five cells.
class PlaneMissileBombSubItem final : public PlaneMissileSubItem {
public:
    static void Describe(Description<PlaneMissileBombSubItem>& d) { d.Base<PlaneMissileSubItem>(); }

protected:
    bool FindNewTarget() override { return false; }
    void TriggerPlaneEffect() override;
};
