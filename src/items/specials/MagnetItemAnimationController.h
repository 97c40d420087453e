/*
 * Drives a magnet's animator and the effects around it. Callers ask for creation, idle or
 * activation through the Play methods, while a second group of methods is meant for the clips
 * themselves, which start particles and switch sprites at chosen moments. The speed-up sequence
 * runs beside the animator, so it needs its own teardown.
 */
#pragma once

#include "app/levels/MatchType.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"

class MagnetItem;
class Task;

/// Shows a magnet wait, appear, and spin faster and faster while it pulls.
class MagnetItemAnimationController final : public Component {
public:
    static void Describe(Description<MagnetItemAnimationController>& d);

    /// True if the magnet is idle or its animator has never run.
    bool IsReadyToPlayIdleParticle() const { return !_animator->IsEnabled() || _animator->Current().Is("Wait"); }
    void PlayCreationAnimation();
    void PlayIdleAnimation() { Play("Idle"); }
    void PlayActivateAnimation();
    void UpdateCreationParticleSorting(bool isUnder);
    void RecolorAnimations(MatchType color);
    void Stop();

    // ---- called by the clips ----
    void PlayElectricParticlesFromAnimation();
    void PlayMergeParticle();
    void PlayIdleParticle() { _idleParticle->Play(); }
    // The clip passes a number instead of a bool, and 1 alone shows the sprites; 0 or 2 hides
    // them.
    void EnableElectricSprites(int state) { _electricSprites->SetActive(state == 1); }

    // Killed with the component, so that no step of the sequence runs on a destroyed controller.
    void OnDestroy() override { _speedUpSequence.Kill(); }

private:
    void Play(StateId state);
    void PlayElectricParticlesFromFallEnd();

    Ref<MagnetItem> _magnetItem;
    Ref<Animator> _animator;
    Ref<SceneObject> _electricSprites;
    Ref<ParticleSystem> _idleParticle, _glowParticle, _creationParticle;
    std::vector<Ref<ParticleSystem>> _colorParticles;
    std::vector<Ref<SpriteRenderer>> _colorSprites;
    Ref<SpriteRenderer> _magnetRotateBody;
    bool _isReadyToPlayParticles = false;
    Subscription _fallEnded;
    std::shared_ptr<Task> _waitTask;
    Sequence _speedUpSequence;
};
