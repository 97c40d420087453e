#pragma once

#include "engine/render/SpriteRenderer.h"
#include "items/planes/PlaneMissileSubItem.h"

/// Drawn above the dimmed board. Made and destroyed, not pooled.
class PlaneMissileTutorialSubItem final : public PlaneMissileSubItem {
public:
    static void Describe(Description<PlaneMissileTutorialSubItem>& d);
    using PlaneMissileSubItem::Initialize;
    void Initialize(Vec3 startPosition, int missileCreationOrder) override;
    void OnRecycle() override { RecycleOnRemove(); }

protected:
    void PlayTrailParticle(SceneObject* parent) override;
    void RecycleTrailParticle(float waitTime, ParticleController& trailParticle) override;
    void RecycleOnRemove() override;

private:
    Ref<SpriteRenderer> _missileSprite;
};
