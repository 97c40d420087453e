/*
 * Gives the bomb combo its missile template, taken from the plane machine service, and counts its
 * use under the bomb combo's own type.
 */
#include "items/combos/PlaneMachineBombComboItem.h"

#include "analytics/LevelStatistics.h"
#include "board/planes/PlaneMachineService.h"

REGISTER_COMPONENT(PlaneMachineBombComboItem);

Template<PlaneMissileSubItem> PlaneMachineBombComboItem::GetMissileTemplate() const {
    return PlaneMachineService::Instance().MissileBombSubItemTemplate;
}
void PlaneMachineBombComboItem::AddUseStatistics() const {
    LevelStatistics::Instance().PlaneMachineUsed(PlaneMachineItemUseType::BombItemCombo);
}
