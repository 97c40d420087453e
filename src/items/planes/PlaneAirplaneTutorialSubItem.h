#pragma once

#include "items/planes/PlaneAirplaneSubItem.h"

/// Waits longer, so that the player can read, and is drawn above the dimmed board. It and its effects are made without
/// pools and destroyed at their end.
class PlaneAirplaneTutorialSubItem final : public PlaneAirplaneSubItem {
public:
    static constexpr float TutorialLaunchWaitTime = 1.84f;

    static void Describe(Description<PlaneAirplaneTutorialSubItem>& d) { d.Base<PlaneAirplaneSubItem>(); }

protected:
    TrailController* InstantiateTrail() override;
    ParticleController* InstantiateTransformationParticle() override;
    void PrepareAndPlayLaunchAnimation() override;

private:
    Routine ThrottleUntilLaunch();
};
