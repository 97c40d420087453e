#pragma once

#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"

class Animator;
class NumberLabel;
class ParticleSystem;
class SpriteRenderer;

/// The cube at the left end of the marathon's bar.
class MarathonCollectItemIcon final : public Component {
public:
    static void Describe(Description<MarathonCollectItemIcon>& d);

    Ref<::Animator> Animator;
    Ref<ParticleSystem> HitParticle;

    void PlayHitAnimation();
};

/// One of the cubes that tumble into the bar. It destroys itself.
class MarathonRotatingCube final : public Component {
public:
    static constexpr const char* TemplatePath = "UI/Marathon/MarathonRotatingCube";
    static void Describe(Description<MarathonRotatingCube>& d);

    Ref<SpriteRenderer> Sprite;
    Ref<::Animator> Animator;
    Ref<ParticleSystem> TrailParticle;

    /// Cubes with a higher index take longer.
    Routine Fly(int index, Vec3 targetPosition, std::function<void()> onCollect);
};

/// The "+40" in the middle of the home scene after a won level.
class MarathonCollectItem final : public Component {
public:
    static constexpr const char* TemplatePath = "UI/Marathon/MarathonCollectItem";
    static void Describe(Description<MarathonCollectItem>& d);

    Ref<SpriteRenderer> IconSprite;
    Ref<NumberLabel> AmountText;
    Ref<::Animator> Animator;
    Ref<ParticleSystem> AppearParticle, MultiplyParticle;

    /// Ends when the last cube has reached `target`. `gainedProgress` includes the multiplier.
    Routine AppearAndCollect(int gainedProgress, int scoreMultiplier, Ref<MarathonCollectItemIcon> target);

private:
    void PlayScoreMultiply(int gainedProgress);
    void PlayScoreFadeOut();
    Routine CollectCubes(Ref<MarathonCollectItemIcon> target);

    int _flyingCubes = 0;
};
