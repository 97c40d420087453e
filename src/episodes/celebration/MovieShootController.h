#pragma once

#include "app/util/LockHolds.h"
#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ParticleSystem;
class TeleTypeTextAnimation;
class Text;

/// The film projector out of an episode's chest.
class MovieShootAnimator final : public Component {
public:
    static void Describe(Description<MovieShootAnimator>& d);

    void PlayFadeInAnimation() { _animator->Play("FadeIn"); }
    void PlaySpinAnimation() { _animator->Play("Spin"); }

private:
    Ref<Animator> _animator;
};

/// Takes the projector over from the chest, waits for a tap, and starts the celebration. Destroys itself.
class MovieShootController final : public Component {
public:
    static constexpr const char* TemplatePath = "UI/Pages/EpisodePage/MovieShootController";
    static void Describe(Description<MovieShootController>& d);

    void Initialize(MovieShootAnimator& movieShootAnimator, ParticleSystem& particle);
    /// Call when the chest is gone.
    void PlayInSequence();
    bool IsWaitingForTap() const { return _isBackdropTaken && !_movieShootSequencePlaying; }

    void OnDestroy() override;

private:
    static Sequence GetBounceSequence(SceneObject* target, float initialScale);
    static void MoveToNextMovie();
    void AskForTap();
    void OnClick();
    Routine PlayMovieShootSequence();
    void ReleaseBackdrop();

    std::vector<Ref<TeleTypeTextAnimation>> _teleTypeTextAnimations;
    Ref<Text> _actionText;

    Ref<MovieShootAnimator> _movieShootAnimator;
    Ref<ParticleSystem> _particle;
    LockHolds _locks;
    bool _isBackdropTaken = false, _movieShootSequencePlaying = false;
};
