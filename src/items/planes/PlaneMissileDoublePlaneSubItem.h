/*
 * Declares a missile that flies like the base one but supplies its own launch, position step and
 * recycling, with a sprite and a time value kept per instance.
 */
#pragma once

#include "engine/render/SpriteRenderer.h"
#include "items/planes/PlaneMissileSubItem.h"

/// Appears out of the burst of a formation.
class PlaneMissileDoublePlaneSubItem final : public PlaneMissileSubItem {
public:
    static constexpr float FadeTime = 0.15f;

    static void Describe(Description<PlaneMissileDoublePlaneSubItem>& d);
    using PlaneMissileSubItem::Initialize;
    // Declaring this overload would hide the base's single-missile form, so the using-declaration
    // above brings that one back into view.
    void Initialize(Vec3 startPosition, int missileCreationOrder) override;
    bool UpdatePosition() override;
    void OnRecycle() override;

protected:
    const char* TrailPath() const override { return "ItemParticles/PlaneMachineMagnetMissileTrailParticle"; }

private:
    Ref<SpriteRenderer> _missileSprite;
    float _totalTime = 0;
};
