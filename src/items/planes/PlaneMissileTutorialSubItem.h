#pragma once

#include "engine/render/SpriteRenderer.h"
#include "items/planes/PlaneMissileSubItem.h"

/// Drawn above the dimmed board. It and its trail are made without pools and destroyed at their end.
class PlaneMissileTutorialSubItem final : public PlaneMissileSubItem {
public:
    static void Describe(Description<PlaneMissileTutorialSubItem>& d);
    using PlaneMissileSubItem::Initialize;
    void Initialize(Vec3 startPosition, int missileCreationOrder) override;

protected:
    ParticleController* InstantiateTrailParticle(SceneObject* parent) override;

private:
    Ref<SpriteRenderer> _missileSprite;
};
