#pragma once

#include "items/planes/PlaneAirplaneSubItem.h"

/// Waits longer, so that the player can read, and is drawn above the dimmed board. Made and destroyed, not pooled.
class PlaneAirplaneTutorialSubItem final : public PlaneAirplaneSubItem {
public:
    static constexpr float TutorialLaunchWaitTime = 1.84f;

    static void Describe(Description<PlaneAirplaneTutorialSubItem>& d) { d.Base<PlaneAirplaneSubItem>(); }

    void Remove() override;
    void OnRecycle() override { Remove(); }

protected:
    void AddTrailParticle() override;
    ParticleController* InstantiateTransformationParticle() override;
    void PrepareAndPlayLaunchAnimation() override;

private:
    Ref<ParticleController> _transformParticle;
};
