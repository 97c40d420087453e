#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "engine/assets/Template.h"

class PlaneAbstractAirplaneSubItem;
class PlaneMachineItem;
class PlaneMissileSubItem;

/// Chooses the targets of plane missiles and launches them.
class PlaneMachineService final : public GamePlayScoped<PlaneMachineService> {
public:
    Template<PlaneAbstractAirplaneSubItem> AirplaneSubItemTemplate, PlaneDoubleAirplaneManagerSubItemTemplate;
    Template<PlaneMissileSubItem> MissileSubItemTemplate, MissileRocketSubItem, MissileBombSubItemTemplate, MissileDoublePlaneSubItemTemplate;

    /// The airplane takes over the item's combo cells with their fall locks.
    void CreateAirplaneSubItem(PlaneMachineItem& planeMachineItem);
    void CreatePlaneMagnetMissileSubItem(PlaneMachineItem& planeMachineItem) {}

    void Update() { NOT_BUILT_YET("plane machines"); }
    void Reset() {}
    void StopLoopSounds() {}
};
