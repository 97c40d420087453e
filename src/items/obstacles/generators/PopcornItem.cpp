#include "items/obstacles/generators/PopcornItem.h"

#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/obstacles/PopcornService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "items/obstacles/generators/PopcornSubItem.h"

REGISTER_COMPONENT(PopcornItem);

void PopcornItem::Describe(Description<PopcornItem>& d) {
    d.Base<ItemBase>();
    FIELD(_animator);
}

void PopcornItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    PopcornService::Instance().AddToPopcornList(*this);
}

int PopcornItem::LayerCount() const {
    LevelGoalService* const goals = LevelGoalService::Find();
    return goals && goals->DoesGoalExist(GoalType) ? goals->GetGoalCount(GoalType) : 0;
}

void PopcornItem::Execute(const ExecuteBy& executeBy) {
    if (executeBy.ExecuteType == ExecuteType::Self && executeBy.ExecuteClass == ExecuteClass::Automated) {
        PlayHitEffect(AudioTag::Item_Popcorn_Explode, 0);
        return ItemBase::Execute(executeBy);
    }
    AudioService::Instance().Play(AudioTag::Item_Popcorn_Pop);
    SetCollecting(true);
    _stateChange.Kill();
    _stateChange = DelayedCall(0.5f, [this] { SetCollecting(false); }, this);
    _animator->PlayAt("Collect", 0);
    const auto piece = ResourcesService::Instance().GetTemplate<PopcornSubItem>("SubItems/PopcornSubItem");
    Instantiate(piece, Level::Instance().Grid->Container.Get())->StartCollect(Object()->Position());
    PopcornService::Instance().TryExecuteAll();
}

void PopcornItem::SetCollecting(bool isCollecting) {
    IsCollecting = isCollecting;
    UpdateSorting(false);
}

bool PopcornItem::PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem*) {
    ++PopcornService::Instance().PopcornItemHit;
    return false;
}

bool PopcornItem::PlaneMachineFinalHitCheck(::PlanePriorityData&) {
    return PopcornService::Instance().PlaneMachineHitCheck();
}
