/*
 * Runs a looping crackle made of particles and an animator that start and stop together.
 * `SetColor` changes just the opacity and tint of the ring and the dots, while `Play` and `Stop`
 * switch the animator's object along with the base controller.
 */
#include "items/effects/MagnetRayReachedParticleController.h"

#include "engine/animation/Animator.h"

REGISTER_COMPONENT(MagnetRayReachedParticleController);

void MagnetRayReachedParticleController::Describe(Description<MagnetRayReachedParticleController>& d) {
    d.Base<ParticleController>();
    FIELDS(_animator, _ring, _dots);
}

void MagnetRayReachedParticleController::SetColor(MatchType color) {
    constexpr float Faint = 22 / 255.f, Half = 125 / 255.f;
    // Red raises the dots' alpha range from 22–125 to 125–240 of 255, and gives the ring a
    // yellowish tint.
    if (color == MatchType::Red) {
        _ring->SetStartColor(Color(1, 1, 198 / 255.f, 38 / 255.f));
        _dots->SetStartColor(Color(1, 1, 1, Half), Color(1, 1, 1, 240 / 255.f));
    } else {
        _ring->SetStartColor(Color(1, 1, 1, Faint));
        _dots->SetStartColor(Color(1, 1, 1, Faint), Color(1, 1, 1, Half));
    }
}

void MagnetRayReachedParticleController::Play() {
    ParticleController::Play();
    // Activated before `PlayAt`, as an animator on an inactive object does not play.
    _animator->Object()->SetActive(true);
    _animator->PlayAt("InitialElectric", 0);
}

void MagnetRayReachedParticleController::Stop(bool withChildren, StopMode mode) {
    // The animator may already be gone when the effect is stopped.
    if (_animator) _animator->Object()->SetActive(false);
    ParticleController::Stop(withChildren, mode);
}
