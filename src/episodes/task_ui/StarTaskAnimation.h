#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ParticleSystem;

/// One star that flies from the star counter into a task's button. Destroys itself.
class StarTaskAnimation final : public Component {
public:
    static constexpr float CollectDuration = 0.5f;
    static void Describe(Description<StarTaskAnimation>& d);

    /// Adds the throw of one star at `time` to a sequence that starts now. The counter swells for `windUp` seconds and
    /// then lets go of the star. Pass a callback with the last star only; it runs when that star's sparks are gone.
    static void Throw(Sequence& sequence, float time, float windUp, SceneObject* target,
                      std::function<void()> onLastComplete = {});

    void PlayStarTaskAnimation(Ref<SceneObject> target, float delay, bool isLast, std::function<void()> onComplete);

private:
    void OnHit();

    Ref<SpriteRenderer> _starSprite;
    Ref<ParticleSystem> _starTrailParticle, _starHitParticle;
};
