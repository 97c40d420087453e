#pragma once

#include "app/scopes/ServiceScope.h"

class MagnetItem;
class MagnetItemIdleEffect;

/// Magnets that pull, until they are done; and now and then a gleam on one that waits.
class MagnetService final : public GamePlayScoped<MagnetService> {
public:
    static constexpr float IdleParticleWaitTime = 3;

    MagnetService();

    void AddToExplodeList(MagnetItem& magnet);
    void Update();
    void StopAllLoopAudios();
    /// Takes them off the board as they are.
    void Reset();
    void Destroy() override { Reset(); }

private:
    void TryPlayIdleParticle();
    void SetNextIdleParticleTime();

    std::vector<Ref<MagnetItem>> _magnets;
    Ref<MagnetItemIdleEffect> _magnetItemIdleEffect;
    double _nextIdleParticleTime = 0;
};
