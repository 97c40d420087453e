#include "items/obstacles/layered/FlowerItem.h"

#include "board/goals/LevelGoalService.h"
#include "board/grid/SortingService.h"
#include "board/obstacles/FlowerItemControllerService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "items/effects/FallDeformAnimation.h"

REGISTER_COMPONENT(FlowerItem);

void FlowerItem::Describe(Description<FlowerItem>& d) {
    d.Base<LayeredItem>();
    FIELDS(_animator, _leafSprites);
}

void FlowerItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    SetLayerCount(Closed);
    FlowerItemControllerService::Instance().Register(*this);
}

void FlowerItem::ChangeSorting(::Sorting sorting) {
    ItemBase::ChangeSorting(sorting);
    const ::Sorting above = IsTutorialItem ? sorting : SortingService::Instance().GetSortingForUpperCell(*this);
    int order = above.Order + int(_spriteRenderers.size());
    for (const Ref<SpriteRenderer>& leaf : _leafSprites) {
        leaf->SetLayerId(above.LayerId);
        leaf->SetOrder(order++);
    }
}

std::unique_ptr<FallDeformAnimation> FlowerItem::GetFallDeformAnimation() {
    return std::make_unique<OwnFallDeformAnimation>(*this, [this] { PlayFallAnimation(); });
}

void FlowerItem::Execute(const ExecuteBy& executeBy) {
    if (LayerCount() == Open) {
        ItemBase::Execute(executeBy);
        PlayHitEffect(AudioTag::Item_Flower_Explode, 0);
        LevelGoalService::Instance().DecreaseGoal(GoalType);
        FlowerItemControllerService::Instance().Deregister(*this);
        return;
    }
    switch (executeBy.ExecuteType) {
        case ExecuteType::Forced:
        case ExecuteType::HammerBooster:
        case ExecuteType::AnvilAndGloveBooster: IsNewlyOpenedByMove = false; break;
        default: IsNewlyOpenedByMove = true;
    }
    PlayOpenAnimation();
}

void FlowerItem::PlayOpenAnimation() {
    SetLayerCount(Open);
    _animator->PlayAt("Open", 0);
    AudioService::Instance().Play(AudioTag::Item_Flower_Open);
}

void FlowerItem::PlayCloseAnimation() {
    SetLayerCount(Closed);
    _animator->PlayAt("Close", 0);
    AudioService::Instance().Play(AudioTag::Item_Flower_Close);
}

void FlowerItem::PlayFallAnimation() {
    if (LayerCount() == Closed) _animator->PlayAt("Fall", 0);
}
