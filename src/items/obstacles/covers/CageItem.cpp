#include "items/obstacles/covers/CageItem.h"

#include "app/AudioTag.h"
#include "board/grid/SortingService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "items/effects/WrongMoveAnimation.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(CageItem);

void CageItem::Describe(Description<CageItem>& d) {
    d.Base<ItemBase>();
    FIELD(_animator);
}

/// The caged item is a little smaller than the others.
static void ResizeChildItem(ItemBase& child, float scale) {
    child.Object()->SetLocalScale(scale);
    child.UpdateSorting(true);
}

void CageItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    SetLayerCount(itemData.layercount());
    SetLayerVisuals();
    _childSet = OnChildItemSet.Subscribe([](ItemBase* child) { ResizeChildItem(*child, 0.95f); });
    _childRemoved = OnChildItemRemoved.Subscribe([](ItemBase* child) { ResizeChildItem(*child, 1); });
}

void CageItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    ItemBase::InitializeForTutorial(resources);
    SetLayerVisuals();
}

void CageItem::SetLayerVisuals() { _spriteRenderers[SecondLayer]->SetEnabled(LayerCount() == 2); }

void CageItem::ChangeSorting(::Sorting sorting) {
    ItemBase::ChangeSorting(sorting);
    _spriteRenderers[Back]->SetOrder(sorting.Order - SortingService::CageItemOffset - 1);  // behind the caged item
}

void CageItem::PlayShakeAnimation() { _animator->PlayAt("Shake", 0); }

std::unique_ptr<WrongMoveAnimation> CageItem::GetWrongMoveAnimation() {
    return std::make_unique<CallbackWrongMoveAnimation>(*this, [this] { PlayShakeAnimation(); });
}

void CageItem::Execute(const ExecuteBy& executeBy) {
    if (LayerCount() < 2) {
        PlayHitEffect(AudioTag::Item_Cage_Explode, ExplodeParticle);
        return ItemBase::Execute(executeBy);
    }
    PlayShakeAnimation();
    PlayHitEffect(AudioTag::Item_Cage_Layer_Explode, LayerParticle);
    SetLayerCount(LayerCount() - 1);
    SetLayerVisuals();
}

void CageItem::ExecuteByGloveItem(const ExecuteBy& executeBy) {
    const Ref<ItemBase> child = ChildItem();
    SetLayerCount(1);
    ItemBase::ExecuteByGloveItem(executeBy);
    if (child) child->TryExecuteByGlove(ExecuteBy(ExecuteType::Glove, ExecuteClass::Automated));
}

void CageItem::OnBeforeRemove() {
    _childSet.End();
    _childRemoved.End();
    ItemBase::OnBeforeRemove();
}
