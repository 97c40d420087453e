#pragma once

#include <optional>

#include "items/specials/SpecialItem.h"

class BombItemAnimationController;
class ParticleSystem;

/// Blasts twice, so that what has fallen beside it meanwhile is hit as well. It falls like any item until the second
/// blast.
class BombItem : public SpecialItem {
public:
    static constexpr float BombTriggeredBombDelayDuration = 0.2f;
    static constexpr float WaitBeforeExplosionDuration = 0.083f;
    static constexpr float DropWaitDuration = 0.75f;

    static void Describe(Description<BombItem>& d);
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;

    /// Bombs that go off together share these, so that what lies beside several of them is hit once by each blast.
    std::optional<ExecuteBy> PredefinedFirstExecuteBy, PredefinedSecondExecuteBy;

    /// Advances a triggered bomb by one frame. Returns true when it has finished.
    virtual bool UpdateExplode();
    /// The fuse burns unless something covers the bomb.
    void UpdateFuseParticle(bool play);

    void ChangeSorting(::Sorting sorting) override;
    void OnItemSetToCell() override { UpdateFuseParticle(true); }
    void PlayItemCreatedAnimation(float duration) override;
    void PlayCreationAnimation() override;
    void PlayCreatedFromMagnetAnimation() override;
    void OnRecycle() override;
    void LeaveToPlayer() override;

protected:
    void Execute(const ExecuteBy& executeBy) override;
    void OnBeforeRemove() override;
    virtual void ExplodeNeighbors();
    /// The game time at which the current state may proceed.
    double _waitTime = 0;

private:
    enum class State { FirstWait, FirstExplode, SecondWait, SecondExplode };
    void BeginBlast(const std::optional<ExecuteBy>& predefined, State next);

    Ref<ParticleSystem> _fuseParticle, _fuseExplosionParticle;
    Ref<BombItemAnimationController> _animationController;
    State _state = State::FirstWait;
    std::optional<ExecuteBy> _latestExecuteBy;
    std::vector<Subscription> _covers;
};
