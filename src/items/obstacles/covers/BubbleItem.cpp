#include "items/obstacles/covers/BubbleItem.h"

#include "app/AudioTag.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "engine/render/SpriteRenderer.h"
#include "items/effects/FallDeformAnimation.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(BubbleItem);

void BubbleItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    FloorItem::Initialize(itemData, resources);
    SetLayerCount(itemData.layercount());
    SetLayers();
}

void BubbleItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    FloorItem::InitializeForTutorial(resources);
    SetLayers();
}

std::unique_ptr<FallDeformAnimation> BubbleItem::GetFallDeformAnimation() {
    return std::make_unique<BubbleFallDeformAnimation>(*this);
}

Vec3 BubbleItem::GetLocalPosition() const {
    return IsPlayingSpreadSequence && LogicalCell() ? LogicalCell()->FixedPosition : FloorItem::GetLocalPosition();
}

void BubbleItem::SetLayers() {
    _spriteRenderers[OneLayer]->SetEnabled(LayerCount() != 2);
    _spriteRenderers[TwoLayers]->SetEnabled(LayerCount() == 2);
}

// ---- hits ----

bool BubbleItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    if (Removed || IsPlayingSpreadSequence || !LogicalCell()) return false;
    const ItemBase* const item = LogicalCell()->PhysicalItem();
    if (!item) {
        OnItemEnterCell.Raise();
        return false;
    }
    const bool isSpecial =
        ItemTypeExtensions::IsSpecialItem(item->ItemType) || ItemTypeExtensions::IsSpecialCombo(item->ItemType);
    const bool pops =
        item->ItemType == ItemType::CubeItem || (isSpecial && executeBy.ExecuteClass != ExecuteClass::Match);
    return pops && FloorItem::IsExecutionConditionsMet(executeBy);
}

bool BubbleItem::IsExecutionConditionsMetForGloveItem(const ExecuteBy& executeBy) {
    return !IsPlayingSpreadSequence && FloorItem::IsExecutionConditionsMetForGloveItem(executeBy);
}

void BubbleItem::Execute(const ExecuteBy& executeBy) {
    if (IsPlayingSpreadSequence) return;
    if (LayerCount() > 1) {
        PlayHitEffect(AudioTag::Item_Bubble_Layer_Explode, LayerParticle);
        PlayFadeAnimation();
        SetLayerCount(LayerCount() - 1);
        return;
    }
    PlayHitEffect(AudioTag::Item_Bubble_Explode, ExplodeParticle);
    FloorItem::Execute(executeBy);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
}

void BubbleItem::ExecuteByGloveItem(const ExecuteBy& executeBy) {
    SetLayerCount(1);
    FloorItem::ExecuteByGloveItem(executeBy);
}

// ---- looks ----

void BubbleItem::PlayFadeAnimation() {
    SpriteRenderer* const one = _spriteRenderers[OneLayer].Get();
    SpriteRenderer* const two = _spriteRenderers[TwoLayers].Get();
    one->SetEnabled(true);
    one->SetColor(Color::Clear());
    two->SetColor(Color::White());
    _fadeSequence.Kill();
    _fadeSequence = Sequence(this);
    _fadeSequence.Append(FadeTo(one, 1, 0.5f)).Join(FadeTo(two, 0, 0.5f)).OnComplete([this] { SetLayers(); });
}

void BubbleItem::PlaySetToCellSequence() {
    SceneObject* const container = RelativeContainer();
    _setToCellSequence.Kill();
    container->SetLocalScale(1);
    _setToCellSequence = Sequence(this);
    for (const Vec2 scale : {Vec2(1.2f, 0.9f), Vec2(1, 1.2f), Vec2(1.1f, 1), Vec2(1, 1)})
        _setToCellSequence.Append(ScaleTo(container, scale, 0.1f));
}

void BubbleItem::OnBeforeRemove() {
    _fadeSequence.Kill();
    _setToCellSequence.Kill();
    FloorItem::OnBeforeRemove();
}
