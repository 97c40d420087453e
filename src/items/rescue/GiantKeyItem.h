#pragma once

#include "items/collect/SequenceBasedCollectAnimation.h"
#include "items/rescue/GiantRescueItem.h"

/// The item of water levels. It frees its cells at once, and the level can't be won until it has reached its lock.
class GiantKeyItem final : public GiantRescueItem {
public:
    static void Describe(Description<GiantKeyItem>& d) { d.Base<GiantRescueItem>(); }

private:
    enum Particle { TrailParticle };  // order in the key's resources

    void PlayCollectSequence(RescueLevelGoal& goal) override;
    void PlayTrailParticle();
    void ReleaseTrailParticle();

    Ref<ParticleController> _trail;
};

/// The key swings round to the left of its lock, draws back and slides in.
class GiantKeyItemCollectAnimation final : public SequenceBasedCollectAnimation {
public:
    static constexpr float SpeedEffect = 0.075f;  // seconds per unit of the curve

    GiantKeyItemCollectAnimation(SceneObject* target, int sortingOrder, std::function<void()> onStart)
        : SequenceBasedCollectAnimation(target, sortingOrder), _onStart(std::move(onStart)) {}

private:
    void AppendAnimation(Vec3 endPosition) override;

    std::function<void()> _onStart;
};
