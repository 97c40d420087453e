#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/assets/Template.h"

class Grid;
class ItemBase;
class PlaneAbstractAirplaneSubItem;
class PlaneMachineItem;
class PlaneMissileMagnetSubItem;
class PlaneMissileSubItem;

/// Launches and flies airplanes and missiles, and chooses what the missiles hit: the cell worth most once all missiles
/// in flight have hit theirs.
class PlaneMachineService final : public GamePlayScoped<PlaneMachineService> {
public:
    static constexpr int MissileCount = 3;  // missiles per salvo
    static constexpr float SameTargetSpeedDecrease = 0.15f;

    PlaneMachineService();
    ~PlaneMachineService() override;

    Template<PlaneAbstractAirplaneSubItem> AirplaneSubItemTemplate, PlaneDoubleAirplaneManagerSubItemTemplate;
    Template<PlaneMissileSubItem> MissileSubItemTemplate, MissileRocketSubItem, MissileBombSubItemTemplate,
        MissileDoublePlaneSubItemTemplate;

    /// Launches the airplane for the item's kind. It takes over the item's combo cells and their fall locks.
    void CreateAirplaneSubItem(PlaneMachineItem& planeMachineItem);
    /// Nothing flies when there is nothing to hit.
    void CreatePlaneMagnetMissileSubItem(PlaneMachineItem& planeMachineItem);
    /// Launches a salvo from a position in the grid's container.
    void CreatePlaneMissiles(const Template<PlaneMissileSubItem>& missileTemplate, Vec3 startPosition, bool isTutorial);

    /// Returns the next missile's target, or null if there is nothing to hit.
    ItemBase* GetSuitableTarget() const;
    /// Returns the targets in the cells that share the best score. A cell with nothing left to hit contributes none.
    std::vector<ItemBase*> CalculatePriorityDataGrid() const;

    void Update();
    void Reset();
    void StopAllLoopAudios();
    void Destroy() override { Reset(); }

private:
    void ApplyHitsOfMissiles() const;

    Template<PlaneMissileMagnetSubItem> _missileMagnetSubItemTemplate;
    std::vector<Ref<PlaneAbstractAirplaneSubItem>> _planes;
    std::vector<Ref<PlaneMissileSubItem>> _missiles;
};
