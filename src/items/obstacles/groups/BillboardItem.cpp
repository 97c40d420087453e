#include "items/obstacles/groups/BillboardItem.h"

#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/SortingService.h"
#include "board/obstacles/GroupExplosionController.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/render/SpriteRenderer.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(BillboardItem);

void BillboardItem::Describe(Description<BillboardItem>& d) {
    d.Base<GroupedItem>();
    FIELD(_cornerPatch);
}

void BillboardItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    SetLayerCount(itemData.layercount());
    BillboardGroupId = itemData.itemgroupid();
    SetLayerSprite();
    BillboardItemControllerService::Instance().Register(*this);
}

void BillboardItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    ItemBase::InitializeForTutorial(resources);
    ShowSprite(*_layerSprite, StateDark);
    _layerSprite->Object()->SetLocalPosition(Vec2());
}

// ---- looks ----

void BillboardItem::SetLayerSprite() {
    ShowSprite(*_layerSprite, LayerCount() == Lit ? StateLit : StateDark);
    _layerSprite->Object()->SetLocalPosition(Vec2(0, -0.015f));
}

void BillboardItem::OnItemSetToCell() {
    GroupedItem::OnItemSetToCell();
    const GroupShape shape(*this, BillboardGroupId);
    if (shape.Continues(Direction::Left) && shape.Continues(Direction::Right))
        _fullExplosionParticle = HorizontalParticle;
    else if (shape.Continues(Direction::Up) && shape.Continues(Direction::Down))
        _fullExplosionParticle = VerticalParticle;
}

void BillboardItem::SetSprite(SpriteRenderer& tile, const GroupShape::Quarter& quarter) {
    if (quarter.IsInnerCorner()) return SetInnerCorner(tile, quarter);
    tile.SetFlipX(quarter.isRight);
    if (quarter.horizontal)
        ShowSprite(tile, quarter.vertical ? Mid : quarter.isLower ? Bottom : Top);
    else
        ShowSprite(tile, quarter.vertical ? Side : quarter.isLower ? BottomCorner : TopCorner);
    if (quarter.isLower && !quarter.vertical) tile.Object()->SetLocalY(-0.26f);

    const bool isBesideInnerCorner = quarter.diagonal && quarter.horizontal != quarter.vertical;
    if (isBesideInnerCorner && (quarter.vertical || quarter.isLower)) tile.SetEnabled(false);
}

void BillboardItem::SetInnerCorner(SpriteRenderer& tile, const GroupShape::Quarter& quarter) {
    const float side = quarter.isRight ? 1 : -1;
    ShowSprite(tile, quarter.isLower ? CornerB : CornerA);
    tile.Object()->SetLocalPosition(Vec2(0.5f * side, quarter.isLower ? -0.5f : 0.5f));
    tile.SetFlipX(!quarter.isRight);
    if (quarter.isLower) return;
    _cornerPatch->SetEnabled(true);
    ShowSprite(*_cornerPatch, Patch);
    _cornerPatch->Object()->SetLocalPosition(Vec2(0.44f * side, 0.685f));
    _cornerPatch->SetFlipX(!quarter.isRight);
}

void BillboardItem::ChangeSorting(::Sorting sorting) {
    GroupedItem::ChangeSorting(sorting);
    sorting.ApplyTo(*_cornerPatch, TileOrder + SortingService::Instance().ColumnSize);
}

// ---- hits ----

void BillboardItem::Execute(const ExecuteBy& executeBy) {
    if (IsGroupExplosion(executeBy)) {
        Removed = true;
        ScopeManager::LevelSessionScope()->CreateTask(WaitAndRemove());
        return;
    }
    if (LayerCount() != Dark) return;
    SetLayerCount(Lit);
    IncreaseScore();
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    PlayHitEffect(AudioTag::Item_Billboard, LayerParticle);
    SetLayerSprite();

    BillboardItemControllerService& billboards = BillboardItemControllerService::Instance();
    if (!billboards.CheckExplosion(BillboardGroupId)) return;
    billboards.PrepareExplosionOrder(CurrentCell(), 0, BillboardGroupId);
    billboards.StartExplosion(BillboardGroupId);
}

Routine BillboardItem::WaitAndRemove() {
    const auto logicLock = StateService::Instance().LogicLock.Hold();  // the move is not over before the cell is free
    PlayHitEffect(AudioTag::Item_Billboard_Explode, _fullExplosionParticle);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    co_await Seconds(0.1f);
    Remove();
}
