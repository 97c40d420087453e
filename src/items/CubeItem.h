#pragma once

#include "engine/animation/Tween.h"
#include "items/ItemBase.h"

class BaseCollectAnimation;
class CubeCollectAnimationSettings;
class ParticleController;

/// The coloured tile the player taps. When it is removed it flies to its goal or into a collector of its colour, else
/// it goes back to the pool at once.
class CubeItem : public ItemBase {
public:
    static void Describe(Description<CubeItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    /// Also while it stands on the board, for shuffles.
    void SetMatchType(::MatchType matchType);
    bool CanBeUsedDiceBooster() const override { return true; }

    bool IsHinted = false;  // shows which special item its group would make
    /// With the size of its group; 0 clears the hint.
    void UpdateHint(int hintSize) override;

    // ---- where a removed cube goes ----
    /// Before its group is executed. `settings` is shared by the group.
    void SetCollectSettings(float collectDelay, bool canCreateSpecialItem,
                            std::shared_ptr<CubeCollectAnimationSettings> settings);
    void ResetCollectSettings() { SetCollectSettings(0, false, nullptr); }
    /// A glove or wall takes its colour.
    bool IsCollectable() const { return IsCollectable(MatchType); }
    static bool IsCollectable(::MatchType color);
    void StartCollectToGoal();
    void StartCollectToItem();
    void DecreaseGoalAndDestroy();
    void TryToCollectOrDestroy() override;
    void Remove() override;
    void DestroyItem() override;

    // ---- effects that others play on it ----
    /// It is drawn into a special item that is being made.
    void PlayCollectToSpecialItem(float endAlpha, float duration);
    /// A magnet's ray holds it.
    void PlayMagnetWiggleAnimation();
    void PlayGlowAnimation();
    void KillAnimationSequences();
    Ref<ParticleController> MagnetTrailReachedParticle;  // left on it by the ray

    static bool IsSmokeSubParticleDisabled(ExecuteType executeType);

    bool PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem* missile) override;
    bool PlaneMachineSelfNeighborScoreCheck(Cell& neighborCell) override;

    void OnSpawn() override;
    void OnRecycle() override;

protected:
    int Score() const override { return ItemScoreConstants::CubeItem; }
    void Execute(const ExecuteBy& executeBy) override;
    void OnBeforeRemove() override;

private:
    enum Renderer { Body, Glow };
    enum Particle { ExplodeParticle };
    enum Look { Plain, RocketHint, BombHint, MagnetHint };  // blocks of six colours in the resources

    void ShowLook(Look look);
    void PlayExplodeParticle(ExecuteType executeType);
    void HideGlow();

    Look _look = Plain;
    Sequence _collectToSpecialItemSequence, _magnetWiggleSequence, _glowSequence;
    float _collectDelay = 0;
    bool _canCreateSpecialItem = false;
    std::shared_ptr<CubeCollectAnimationSettings> _cubeCollectAnimationSettings;
    Subscription _fallStarted, _removed;
};
