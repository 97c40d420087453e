#pragma once

#include "engine/core/SceneObject.h"

class ParticleSystem;
class SpriteRenderer;

struct AppearanceOptions {
    Vec2 flarePosition{0, -6};  // the foot of the shaft of light, whose middle is 6 higher
    float flareScale = 1;       // 0 for no flare
    float particleScale = 1;
};

/// The effect under which an item fades in: sparks gather, burst, and leave a shaft of light. Destroys itself.
class AppearanceAnimation final : public Component {
public:
    static void Describe(Description<AppearanceAnimation>& d);

    /// Without `playAllParticles` there is only the burst.
    void Initialize(bool playAllParticles, const AppearanceOptions& options);

    void OnCreate() override;
    void OnDisable() override;

private:
    Routine PlayAnimation(bool playAllParticles);
    Tween FadeBackgrounds(float alpha, float duration);

    Ref<ParticleSystem> _startParticle, _boomParticle, _flareParticle;
    Ref<SpriteRenderer> _backgroundSprite1, _backgroundSprite2;
    Ref<SceneObject> _flare;
    bool _flareDisabled = false;
};
