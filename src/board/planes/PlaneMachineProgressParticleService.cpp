/*
 * Throws bursts of sparks from the board to the plane progress bar and lets the bar fill as each
 * one lands. Update moves the sparks whose start time has come. An arriving spark triggers the
 * fill, a haptic tap and a sound, leaves the list, and is destroyed shortly afterwards by a task
 * of the level session. Sparks exist only if there was a bar at launch, and the arrival code
 * relies on that.
 */
#include "board/planes/PlaneMachineProgressParticleService.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/planes/PlaneMachineProgressParticle.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/core/Time.h"
#include "level/GamePlaySceneUI.h"
#include "level/ui/bottom/PlaneProgressBarController.h"

// A spark slows from 10 to 5 while it climbs and speeds up to 40 in the dive.
static constexpr float StartSpeed = 10, TopSpeed = 5, EndSpeed = 40;
// One for each spark of a burst.
static constexpr float ControlPointOffsets[] = {3, 3.5f, 5, 4};
// Both arrays are indexed by the spark's number in its burst, so a burst can't have more than four
// sparks. PlaneMachineGeneratorService::GetParticleCount keeps to that limit; a larger burst needs
// more entries here.
static constexpr float CurveOffsets[] = {0, 1, 1, 0};

static PlaneProgressBarController* ProgressBar() { return GamePlaySceneUI::Instance().PlaneProgressBarController(); }

PlaneMachineProgressParticleService::PlaneMachineProgressParticleService()
    : _planeMachineProgressParticleTemplate(ResourcesService::Instance().GetTemplate<ParticleSystem>(
          "ItemParticles/PlaneMachineGeneratorProgressParticle")),
      _planeMachineProgressReachedParticleTemplate(ResourcesService::Instance().GetTemplate<ParticleController>(
          "ItemParticles/PlaneMachineGeneratorReachedParticle")) {}
// Defined here because the header only forward-declares PlaneMachineProgressParticle, which the
// list's unique_ptrs must be able to delete.
PlaneMachineProgressParticleService::~PlaneMachineProgressParticleService() = default;

void PlaneMachineProgressParticleService::ActivatePlaneMachineProgressParticle(Vec3 startPosition, float particleDelay,
                                                                               int particleCount) {
    const PlaneProgressBarController* const bar = ProgressBar();
    // Without a bar there is nowhere to fly to. The caller has already counted the points, so only
    // the effect is missing.
    if (!bar) return;
    for (size_t i = 0; i < size_t(particleCount); ++i) {
        ParticleSystem* const particle =
            Instantiate(_planeMachineProgressParticleTemplate, Level::Instance().Grid->ParticleContainer.Get());
        _particles.push_back(std::make_unique<PlaneMachineProgressParticle>(
            *particle, startPosition, bar->ProgressTarget(), particleDelay, ControlPointOffsets[i], CurveOffsets[i],
            true, StartSpeed, TopSpeed, EndSpeed));
    }
}

void PlaneMachineProgressParticleService::Update() {
    for (size_t i = 0; i < _particles.size();) {
        PlaneMachineProgressParticle& particle = *_particles[i];
        // The index moves on only past a spark that stays. After an erase the next spark has moved
        // into the same slot.
        if (particle.StartTime > Time::Game() || !particle.UpdatePosition()) {
            ++i;
            continue;
        }
        // Must come before the erase, which deletes the object that `particle` refers to. The Ref
        // is passed by value, so the task can still use it afterwards.
        OnParticleReached(particle.Particle);
        _particles.erase(_particles.begin() + ptrdiff_t(i));
    }
}

void PlaneMachineProgressParticleService::OnParticleReached(Ref<ParticleSystem> particle) {
    ProgressBar()->PlayProgressBarFillSequence();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    AudioService::Instance().Play(AudioTag::Gameplay_UI_PlaneMachine_ParticleHit);
    ScopeManager::LevelSessionScope()->CreateTask(WaitAndDestroy(particle));
}

// The spark is no longer in _particles, so Reset won't destroy it and this routine has to.
Routine PlaneMachineProgressParticleService::WaitAndDestroy(Ref<ParticleSystem> particle) {
    if (ParticleController* const reached = PoolingExtensions::Spawn(_planeMachineProgressReachedParticleTemplate,
                                                                     Level::Instance().Grid->ParticleContainer.Get())) {
        reached->Object()->SetPosition(ProgressBar()->ProgressTarget());
        reached->Play();
    }
    ProgressBar()->PlayHitAnimation();
    co_await Seconds(0.05);
    // The effect may have been destroyed during the wait, so the Ref is tested again.
    if (particle) ::Destroy(particle->Object());
}

bool PlaneMachineProgressParticleService::IsPmGeneratorActive() const {
    // The bar can go on filling after the last spark has landed, so both are checked.
    // TryCreateAllPlaneMachines waits on this between planes.
    return !_particles.empty() || (ProgressBar() && ProgressBar()->IsProgressBarActive());
}

void PlaneMachineProgressParticleService::Reset() {
    // The list is emptied before the effects are destroyed, so a second call finds nothing to do.
    for (const auto& particle : std::exchange(_particles, {}))
        if (particle->Particle) ::Destroy(particle->Particle->Object());
}
