#pragma once

#include "app/scopes/ServiceScope.h"

class MagnetItem;
class MagnetItemIdleEffect;

/// Updates triggered magnets until they finish, and occasionally plays a gleam on an idle one.
class MagnetService final : public GamePlayScoped<MagnetService> {
public:
    static constexpr float IdleParticleWaitTime = 3;

    MagnetService();

    void AddToExplodeList(MagnetItem& magnet);
    void Update();
    void StopAllLoopAudios();
    /// Removes the triggered magnets without finishing their effect.
    void Reset();
    void Destroy() override { Reset(); }

private:
    void TryPlayIdleParticle();
    void SetNextIdleParticleTime();

    std::vector<Ref<MagnetItem>> _magnets;
    Ref<MagnetItemIdleEffect> _magnetItemIdleEffect;
    double _nextIdleParticleTime = 0;
};
