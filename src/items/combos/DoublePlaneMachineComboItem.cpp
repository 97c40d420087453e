/*
 * Turns the plane machine into its double form by supplying other airplane and missile templates
 * and a use statistic of its own; PlaneMachineItem does the launching.
 */
#include "items/combos/DoublePlaneMachineComboItem.h"

#include "analytics/LevelStatistics.h"
#include "board/planes/PlaneMachineService.h"

REGISTER_COMPONENT(DoublePlaneMachineComboItem);

enum Particle { LaunchParticle };

Template<PlaneAbstractAirplaneSubItem> DoublePlaneMachineComboItem::GetAirplaneTemplate() const {
    return PlaneMachineService::Instance().PlaneDoubleAirplaneManagerSubItemTemplate;
}
Template<PlaneMissileSubItem> DoublePlaneMachineComboItem::GetMissileTemplate() const {
    return PlaneMachineService::Instance().MissileDoublePlaneSubItemTemplate;
}
void DoublePlaneMachineComboItem::AddUseStatistics() const {
    LevelStatistics::Instance().PlaneMachineUsed(PlaneMachineItemUseType::DoublePlaneMachineItemCombo);
}

void DoublePlaneMachineComboItem::Execute(const ExecuteBy& executeBy) {
    // Only this particle is added here; the rest of the execution is left to the base class.
    PlayParticle(LaunchParticle);
    PlaneMachineItem::Execute(executeBy);
}
