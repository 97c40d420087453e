#include "items/obstacles/covers/IceItem.h"

#include "app/resources/ResourcesService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "board/obstacles/IceItemControllerService.h"
#include "device/AudioService.h"
#include "engine/render/SpriteRenderer.h"
#include "items/obstacles/covers/IceSpreadAnimation.h"

REGISTER_COMPONENT(IceItem);

void IceItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    Listen(OnParentItemSet, [this] {
        GuardPhysicalCell();
        _canSpread = false;
    });
    Listen(OnParentItemRemove, [this] { _canSpread = true; });
    Listen(OnCeilItemSet, [this] { _canSpread = false; });
    Listen(OnCeilItemRemoved, [this] { _canSpread = true; });
    IceItemControllerService::Instance().Register(*this);
}

void IceItem::OnItemSetToCell() {
    _registeredPhysicalCell = LogicalCell();
    if (_registeredPhysicalCell) Listen(_registeredPhysicalCell->OnPhysicalItemSet, [this] { GuardPhysicalCell(); });
}

// Ice can appear in a cell through which items are still falling. They must not take its place.
void IceItem::GuardPhysicalCell() {
    Cell* const cell = _registeredPhysicalCell;
    if (!cell || cell->Grid.OnClearOperation || Removed) return;
    if (cell->PhysicalItemWithoutCeilItem() != RootItem()) cell->SetPhysicalItem(RootItem());
}

void IceItem::Execute(const ExecuteBy& executeBy) {
    ItemBase::Execute(executeBy);
    PlayHitEffect(AudioTag::Item_Ice_Explode, 0);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    IceItemControllerService& controller = IceItemControllerService::Instance();
    controller.ClearSpreadQueue();
    controller.Deregister(*this);
}

void IceItem::PlayCreatedFromSpreadAnimation(Direction direction, ItemBase* targetItem) {
    _targetItem = targetItem;
    for (const Ref<SpriteRenderer>& renderer : _spriteRenderers) renderer->SetEnabled(false);
    IceSpreadAnimation* const animation = Instantiate(
        ResourcesService::Instance().GetTemplate<IceSpreadAnimation>("ItemEffects/IceSpreadAnimation"), Object());
    animation->SetSorting(SortingService::Instance().GetSortingForIceSpread(*this));
    animation->StartAnimation(direction, [this] {
        DestroyTargetItem();
        for (const Ref<SpriteRenderer>& renderer : _spriteRenderers) renderer->SetEnabled(true);
    });
    AudioService::Instance().Play(AudioTag::Item_Ice_Spread);
}

void IceItem::DestroyTargetItem() {
    if (ItemBase* const item = std::exchange(_targetItem, {}).Get()) item->DestroyItem();
}

void IceItem::DestroyItem() {
    DestroyTargetItem();
    ItemBase::DestroyItem();
}
