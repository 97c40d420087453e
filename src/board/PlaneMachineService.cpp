#include "board/PlaneMachineService.h"

#include "items/specials/PlaneMachineItem.h"

void PlaneMachineService::CreateAirplaneSubItem(PlaneMachineItem& planeMachineItem) {
    NOT_BUILT_YET("airplanes");
    planeMachineItem.UnlockComboCells();
}
