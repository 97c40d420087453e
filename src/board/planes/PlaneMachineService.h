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
    static constexpr int MissileCount = 3;  // of a salvo
    static constexpr float SameTargetSpeedDecrease = 0.15f;

    PlaneMachineService();
    ~PlaneMachineService() override;

    Template<PlaneAbstractAirplaneSubItem> AirplaneSubItemTemplate, PlaneDoubleAirplaneManagerSubItemTemplate;
    Template<PlaneMissileSubItem> MissileSubItemTemplate, MissileRocketSubItem, MissileBombSubItemTemplate,
        MissileDoublePlaneSubItemTemplate;

    /// Of the item's own kind. The airplane takes over the item's combo cells with their fall locks.
    void CreateAirplaneSubItem(PlaneMachineItem& planeMachineItem);
    /// Nothing flies when there is nothing to hit.
    void CreatePlaneMagnetMissileSubItem(PlaneMachineItem& planeMachineItem);
    /// A salvo, from a place in the grid's container.
    void CreatePlaneMissiles(const Template<PlaneMissileSubItem>& missileTemplate, Vec3 startPosition, bool isTutorial);

    /// For the next missile; none when there is nothing to hit.
    ItemBase* GetSuitableTarget() const;
    /// The targets of the best cells, which are equally good. A cell may have nothing left to hit: then it gives none.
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
