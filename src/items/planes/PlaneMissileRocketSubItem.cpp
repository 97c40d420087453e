/*
 * On arrival, sends rockets out from the target cell in place of the base missile's explosion and
 * delayed cell hits.
 */
#include "items/planes/PlaneMissileRocketSubItem.h"

#include "board/specials/RocketService.h"
#include "device/HapticFeedbackService.h"

REGISTER_COMPONENT(PlaneMissileRocketSubItem);

void PlaneMissileRocketSubItem::TriggerPlaneEffect() {
    ReleaseTrailParticle();
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequencePlaneRocketHit);
    RocketService::Instance().CreateRocketSubItemsAtCellOrthogonal(
        *TargetCell(), ExecuteBy(ExecuteType::PlaneMachineTrigger, ExecuteClass::Booster), {}, IsFloorBare());
    // Comes last, so that the logic lock still covers the creation of the rockets.
    _logicHold.Release();
}
