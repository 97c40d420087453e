#pragma once

#include "engine/core/SceneObject.h"

class ParticleSystem;
class VignetteEffectBase;

/// The viewfinder over the replay of a finished episode.
class CelebrationRecordingAnimator final : public Component {
public:
    static void Describe(Description<CelebrationRecordingAnimator>& d);

    /// Fits it to the screen.
    void Initialize();
    void FadeOut();

private:
    Ref<Animator> _animator;
    Ref<SpriteRenderer> _frame;
    Ref<SceneObject> _upperLeft, _upperRight;
};

/// Replays a finished episode under confetti, changes to the next one behind the curtain, and brings the interface
/// back. Everything else is locked meanwhile. Destroys itself.
class EpisodeCelebrationAnimation final : public Component {
public:
    static constexpr const char* TemplatePath = "UI/DidaRuvu/EpisodeCelebrationAnimation";
    static void Describe(Description<EpisodeCelebrationAnimation>& d);

    /// `id` is the finished episode.
    void Initialize(int id) { StartRoutine(Celebrate(id)); }

private:
    Routine Celebrate(int id);
    void BeginCelebrationAnimation();
    void ConcludeCelebrationAnimation();

    Ref<ParticleSystem> _confetti;
    Ref<CelebrationRecordingAnimator> _celebrationRecordingAnimator;
    Ref<VignetteEffectBase> _vignetteEffect;
};
