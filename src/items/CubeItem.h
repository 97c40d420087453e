#pragma once

#include "engine/animation/Tween.h"
#include "items/ItemBase.h"

class BaseCollectAnimation;
class CubeCollectAnimationSettings;
class ParticleController;

/// The coloured tile that the player taps. When removed, it flies to its goal or to a collector of its colour;
/// otherwise it is recycled at once.
class CubeItem : public ItemBase {
public:
    static void Describe(Description<CubeItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    /// May be called while the cube is on the board, as shuffles do.
    void SetMatchType(::MatchType matchType);
    bool CanBeUsedDiceBooster() const override { return true; }

    bool IsHinted = false;  // shows which special item its group would make
    /// Takes the size of the cube's group; 0 clears the hint.
    void UpdateHint(int hintSize) override;

    // ---- where a removed cube goes ----
    /// Call before the cube's group is executed. `settings` is shared by the group.
    void SetCollectSettings(float collectDelay, bool canCreateSpecialItem,
                            std::shared_ptr<CubeCollectAnimationSettings> settings);
    void ResetCollectSettings() { SetCollectSettings(0, false, nullptr); }
    /// True if a glove or wall collects its colour.
    bool IsCollectable() const { return IsCollectable(MatchType); }
    static bool IsCollectable(::MatchType color);
    void StartCollectToGoal();
    void StartCollectToItem();
    void DecreaseGoalAndDestroy();
    void TryToCollectOrDestroy() override;
    void Remove() override;
    void DestroyItem() override;

    // ---- effects that others play on it ----
    /// Plays the effect of merging into a new special item.
    void PlayCollectToSpecialItem(float endAlpha, float duration);
    /// Plays while a magnet's ray holds the cube.
    void PlayMagnetWiggleAnimation();
    void PlayGlowAnimation();
    void KillAnimationSequences();
    Ref<ParticleController> MagnetTrailReachedParticle;  // attached by the ray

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
