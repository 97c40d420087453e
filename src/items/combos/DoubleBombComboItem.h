/*
 * Keeps the progress of the double bomb between calls of UpdateExplode: the current state, whether
 * it may fall, and the cell that the blast is centred on.
 */
#pragma once

#include "items/combos/ComboItem.h"
#include "items/specials/BombItem.h"

class DoubleBombAnimationController;

/// Blasts five by five cells, falls as far as it can, and does it again.
class DoubleBombComboItem final : public LaunchedCombo<BombItem> {
public:
    static void Describe(Description<DoubleBombComboItem>& d);

    bool CanFall() const override { return _canFall; }
    /// Called when the charge is over.
    void StopSparks();

    // Returns false until the last state is over.
    bool UpdateExplode() override;
    void OnRecycle() override;

protected:
    int Score() const override { return ItemScoreConstants::DoubleBombComboItem; }
    void Execute(const ExecuteBy& executeBy) override;
    void ExplodeNeighbors() override;

private:
    // Entered in this order. FallUnlock and LastFallLock each end the hold that follows a blast.
    enum class ExplodeState {
        ActivationAnimationWait,
        FirstExplode,
        FallUnlock,
        WaitForFall,
        SecondExplode,
        LastFallLock
    };
    void Blast();
    void HoldFalls(ExplodeState next);

    Ref<DoubleBombAnimationController> _controller;
    Ref<SceneObject> _rope;
    std::vector<Ref<ParticleSystem>> _closeParticles;
    Ref<ParticleSystem> _sparks;
    ExplodeState _explodeState = ExplodeState::ActivationAnimationWait;
    // False from Execute until the hold after the first blast ends.
    bool _canFall = true;
    Vec3 _scorePosition;
    // Null until the first blast and again after a recycle.
    Cell* _hitCell = nullptr;
    LockHold _fallHold;
};
