/*
 * Gives the rocket combo its missile template, taken from the plane machine service, and counts
 * its use under the rocket combo's own type.
 */
#include "items/combos/PlaneMachineRocketComboItem.h"

#include "analytics/LevelStatistics.h"
#include "board/planes/PlaneMachineService.h"

REGISTER_COMPONENT(PlaneMachineRocketComboItem);

Template<PlaneMissileSubItem> PlaneMachineRocketComboItem::GetMissileTemplate() const {
    return PlaneMachineService::Instance().MissileRocketSubItem;
}
void PlaneMachineRocketComboItem::AddUseStatistics() const {
    LevelStatistics::Instance().PlaneMachineUsed(PlaneMachineItemUseType::RocketItemCombo);
}
