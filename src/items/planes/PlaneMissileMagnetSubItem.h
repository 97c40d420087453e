#pragma once

#include "items/planes/PlaneMissileSubItem.h"

/// Starts from its machine by itself, on a tilted arc.
class PlaneMissileMagnetSubItem final : public PlaneMissileSubItem {
public:
    static constexpr float Sin15 = 0.258819f, Cos15 = 0.9659258f;
    static constexpr float ScreenLeftLimit = -6;  // from the middle of the board

    static void Describe(Description<PlaneMissileMagnetSubItem>& d) { d.Base<PlaneMissileSubItem>(); }

protected:
    const char* TrailPath() const override { return "ItemParticles/PlaneMachineMagnetMissileTrailParticle"; }
    std::unique_ptr<SteppedBezierCurve> CreateSteppedBezierCurve(Vec3 startPosition, int missileCreationOrder) override;
};
