#pragma once

#include "items/specials/SpecialItem.h"

class PlaneAbstractAirplaneSubItem;
class PlaneMissileSubItem;

/// Launches an airplane that splits into missiles. What it flies and fires is the plane machine service's; the combos choose
/// among its templates.
class PlaneMachineItem : public SpecialItem {
public:
    enum Variation : int { Default, MagnetMissile };  // stored in item records

    static void Describe(Description<PlaneMachineItem>& d);
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;

    /// Launches a single missile that pulls like a magnet, and no airplane.
    bool IsMagnetMissile() const { return _isMagnetMissile; }
    virtual Template<PlaneAbstractAirplaneSubItem> GetAirplaneTemplate() const;
    virtual Template<PlaneMissileSubItem> GetMissileTemplate() const;

    bool CanFall() const override { return !WillBeRemoved(); }
    bool CanBeInsideCellItem(int itemType) const override;
    void OnRecycle() override;

protected:
    int Score() const override { return ItemScoreConstants::PlaneMachineItem; }
    void Execute(const ExecuteBy& executeBy) override;
    virtual float PlaneProgressParticleStartDelay() const { return 0.25f; }
    virtual void AddUseStatistics() const;

private:
    bool _isMagnetMissile = false;
};
