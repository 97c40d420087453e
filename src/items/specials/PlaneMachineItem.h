#pragma once

#include "engine/animation/Tween.h"
#include "engine/particles/ParticleSystem.h"
#include "items/specials/SpecialItem.h"

class PlaneAbstractAirplaneSubItem;
class PlaneMachineItemAnimationController;
class PlaneMissileSubItem;

/// Launches an airplane that splits into missiles. `PlaneMachineService` moves them; the combos choose among this
/// item's templates.
class PlaneMachineItem : public SpecialItem {
public:
    enum Variation : int { Default, MagnetMissile };  // stored in item records
    static constexpr float PlaneMagnetCreationDuration = 1.32f;

    static void Describe(Description<PlaneMachineItem>& d);
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;

    /// Launches a single missile that pulls like a magnet, and no airplane.
    bool IsMagnetMissile() const { return _isMagnetMissile; }
    virtual Template<PlaneAbstractAirplaneSubItem> GetAirplaneTemplate() const;
    virtual Template<PlaneMissileSubItem> GetMissileTemplate() const;

    bool CanFall() const override { return !WillBeRemoved(); }
    bool CanBeInsideCellItem(int itemType) const override;
    void ChangeSorting(::Sorting sorting) override;
    void Remove() override;
    void OnRecycle() override;

    /// Plays when it has arrived from the progress bar.
    void PlayPlaceAnimation();
    void PlayCreationAnimation() override;
    void PlayCreatedFromMagnetAnimation() override;

protected:
    int Score() const override { return ItemScoreConstants::PlaneMachineItem; }
    void Execute(const ExecuteBy& executeBy) override;
    virtual float PlaneProgressParticleStartDelay() const { return 0.25f; }
    virtual void AddUseStatistics() const;

private:
    enum Renderer { Machine };
    void FadeIn();

    Ref<ParticleSystem> _launchParticle;  // glows under a magnet missile
    std::vector<Ref<ParticleSystem>> _launchParticleRenderers;
    Ref<PlaneMachineItemAnimationController> _animationController;
    Sequence _sequence;
    bool _isMagnetMissile = false;
};
