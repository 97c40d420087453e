#include "items/specials/PlaneMachineItem.h"

#include "analytics/LevelStatistics.h"
#include "app/NotBuiltYet.h"
#include "app/resources/ItemResourcesObject.h"
#include "board/LevelGoalService.h"
#include "board/PlaneMachineService.h"
#include "board/StateService.h"
#include "device/HapticFeedbackService.h"
#include "engine/render/SpriteRenderer.h"
#include "level/LevelStrategyService.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(PlaneMachineItem);

void PlaneMachineItem::Describe(Description<PlaneMachineItem>& d) { d.Base<SpecialItem>(); }

void PlaneMachineItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    NOT_BUILT_YET("how plane machines appear and wait");
    SpecialItem::Initialize(itemData, resources);
    if (ItemType != ItemType::PlaneMachineItem) return;
    _isMagnetMissile = itemData.variation() == MagnetMissile;
    _spriteRenderers[0]->SetSprite(ItemResourcesObject()->GetSprite(_isMagnetMissile ? 1 : 0));
}

Template<PlaneAbstractAirplaneSubItem> PlaneMachineItem::GetAirplaneTemplate() const { return PlaneMachineService::Instance().AirplaneSubItemTemplate; }
Template<PlaneMissileSubItem> PlaneMachineItem::GetMissileTemplate() const { return PlaneMachineService::Instance().MissileSubItemTemplate; }
void PlaneMachineItem::AddUseStatistics() const { LevelStatistics::Instance().PlaneMachineUsed(PlaneMachineItemUseType::Single); }

/// No ivy grows over one that is about to go off.
bool PlaneMachineItem::CanBeInsideCellItem(int itemType) const { return itemType != ItemType::IvyItem || !_isMagnetMissile; }

void PlaneMachineItem::Execute(const ExecuteBy& executeBy) {
    SetWillBeRemoved(true);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    if (_isMagnetMissile) {
        PlaneMachineService::Instance().CreatePlaneMagnetMissileSubItem(*this);
    } else {
        if (!GeneratedByAnotherItem && ItemType != ItemType::DoublePlaneMachineComboItem) {
            AddPlaneMachineScore(ItemType == ItemType::PlaneMachineItem ? 1 : ComboPlaneMachineScore, PlaneProgressParticleStartDelay());
            LevelGoalService::Instance().TryDecreaseGoal(GoalType);
        }
        if (!StateService::Instance().LevelWinFlowStarted) AddUseStatistics();
        PlaneMachineService::Instance().CreateAirplaneSubItem(*this);
        LevelStrategyService::Instance().SpecialItemExecuted(*this);
    }
    SpecialItem::Execute(executeBy);
}

void PlaneMachineItem::OnRecycle() {
    SpecialItem::OnRecycle();
    _isMagnetMissile = false;
}
