#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/assets/Template.h"
#include "engine/particles/ParticleSystem.h"

class ParticleController;
class PlaneMachineProgressParticle;

/// Sparks that carry points from special items to the plane progress bar, which fills as they arrive.
class PlaneMachineProgressParticleService final : public GamePlayScoped<PlaneMachineProgressParticleService> {
public:
    PlaneMachineProgressParticleService();
    ~PlaneMachineProgressParticleService() override;

    /// Emits up to four sparks from a world position.
    void ActivatePlaneMachineProgressParticle(Vec3 startPosition, float particleDelay, int particleCount);
    void Update();
    /// True while sparks fly or the bar is still filling.
    bool IsPmGeneratorActive() const;
    void Reset();
    void Destroy() override { Reset(); }

private:
    void OnParticleReached(Ref<ParticleSystem> particle);
    Routine WaitAndDestroy(Ref<ParticleSystem> particle);

    std::vector<std::unique_ptr<PlaneMachineProgressParticle>> _particles;
    Template<ParticleSystem> _planeMachineProgressParticleTemplate;
    Template<ParticleController> _planeMachineProgressReachedParticleTemplate;
};
