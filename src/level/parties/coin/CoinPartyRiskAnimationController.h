#pragma once

#include "app/util/LockCounter.h"
#include "engine/core/SceneObject.h"

class ParticleSystem;
class Text;

/// A number that flies from the risk dialog to the top panel. The board waits until it has landed.
class CoinPartyRiskAnimationController final : public Component {
public:
    static void Describe(Description<CoinPartyRiskAnimationController>& d);

    Ref<::Text> Text;
    Ref<ParticleSystem> TrailParticle, ReachedParticle;

    /// The moves are added when they land on the move counter.
    static void FlyMoves(int moves, Vec3 from);
    /// The target appears in the risk panel when it lands there.
    static void FlyTarget(int coins, Vec3 from);

private:
    static CoinPartyRiskAnimationController& Create(int number, Vec3 from);
    void PlayAnimation(Vec3 target, std::optional<int> riskMoves);

    LockHold _mainLoopHold;
};
