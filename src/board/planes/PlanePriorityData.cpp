#include "board/planes/PlanePriorityData.h"

#include "board/grid/Cell.h"
#include "board/planes/PlaneMachineScoreService.h"
#include "items/CeilItem.h"
#include "items/FloorItem.h"

void PlanePriorityData::Initialize() {
    HitCount = SelfScore = TotalScore = 0;
    IsOverTreshold = false;
    _ceilItem = Cell.CeilItem();
    _mainItem = Cell.LogicalItemWithoutCeilItem();
    _floorItem = Cell.FloorItem();
    if (_ceilItem) _ceilItem->ResetPlaneMachineHit();
    for (ItemBase* item = _mainItem; item; item = item->ChildItem()) item->ResetPlaneMachineHit();
    if (_floorItem) _floorItem->ResetPlaneMachineHit();

    CurrentTarget = Cell.LogicalItem();
    // Skip items that are about to be removed, and placeholders for items in flight. A missile sent there would
    // retarget at once, pick the same item again, and never arrive.
    if (!CurrentTarget)
        CurrentTarget = _floorItem;
    else if (!CurrentTarget->IsMissileTargetable())
        CurrentTarget = nullptr;
}

void PlanePriorityData::Hit(PlaneMissileSubItem& missile) {
    ++HitCount;
    if (CurrentTarget && CurrentTarget->PlaneMachineHitAndPreHitCheck(&missile)) CurrentTarget = GetNextTarget();
}

ItemBase* PlanePriorityData::GetNextTarget() const {
    if (ItemBase* const child = CurrentTarget->ChildItem()) return child;
    if (CurrentTarget->GetItemLayer() == ItemLayer::Ceil && _mainItem) return _mainItem;
    return _floorItem && _floorItem->IncomingPlaneMissileHit < _floorItem->LayerCount() ? _floorItem : nullptr;
}

void PlanePriorityData::FinalHitCheck() {
    if (!CurrentTarget || CurrentTarget->PlaneMachineFinalHitCheck(*this)) return;
    const int score = PlaneMachineScoreService::Instance().GetScore(*CurrentTarget);
    SelfScore = HitCount == 0 ? score : std::min(score, PlaneMachineScoreService::SecondaryHitScore);
    IsOverTreshold = SelfScore > PlaneMachineScoreService::ThresholdScore;
}
