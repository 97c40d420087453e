/*
 * Makes the combo fire missiles from the bomb template and has its use counted as a bomb combo,
 * not a single plane machine.
 */
#include "items/specials/PlaneMachineBombComboItem.h"

#include "analytics/LevelStatistics.h"
#include "board/PlaneMachineService.h"

REGISTER_COMPONENT(PlaneMachineBombComboItem);

Template<PlaneMissileSubItem> PlaneMachineBombComboItem::GetMissileTemplate() const { return PlaneMachineService::Instance().MissileBombSubItemTemplate; }
void PlaneMachineBombComboItem::AddUseStatistics() const { LevelStatistics::Instance().PlaneMachineUsed(PlaneMachineItemUseType::BombItemCombo); }
