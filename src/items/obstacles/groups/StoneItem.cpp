#include "items/obstacles/groups/StoneItem.h"

#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "board/obstacles/GroupExplosionController.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(StoneItem);

namespace {

// Indices into the sprites of the stone's resources.
constexpr int BottomCorner = 4, CornerA = 5, CornerB = 6, Mid = 7, TopCornerLeft = 12, TopCornerRight = 13, Mid70 = 14;
constexpr int FirstBigCrack = 24, FirstSmallCrack = 26, SmallCrackCount = 3, Tutorial = 33;
constexpr int StateSprites[] = {29, 30, 31, 32};  // by layer count; the template shows the intact stone
constexpr int TopSprites[] = {11, 18}, BottomSprites[] = {3, 3, 3, 2, 1};
constexpr int SideSprites[] = {8, 9, 10}, Side70Sprites[] = {15, 16, 17};

template <size_t Count> int AnyOf(const int (&sprites)[Count]) { return sprites[Random::Integer(0, int(Count))]; }

int ChooseTile(const GroupShape::Quarter& quarter) {
    if (quarter.IsInnerCorner()) return quarter.isLower ? CornerB : CornerA;
    if (quarter.horizontal && quarter.vertical) return quarter.isLower ? Mid : Mid70;
    if (quarter.horizontal) return quarter.isLower ? AnyOf(BottomSprites) : AnyOf(TopSprites);
    if (quarter.vertical) return quarter.isLower ? AnyOf(SideSprites) : AnyOf(Side70Sprites);
    return quarter.isLower ? BottomCorner : quarter.isRight ? TopCornerRight : TopCornerLeft;
}

}  // namespace

void StoneItem::Describe(Description<StoneItem>& d) {
    d.Base<GroupedItem>();
    FIELDS(_effectContainer, _crackEffect, _fuseParticle);
}

void StoneItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    SetLayerCount(itemData.layercount());
    StoneGroupId = itemData.itemgroupid();
    SetLayerSprite();
    StoneItemControllerService::Instance().Register(*this);
}

void StoneItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    ItemBase::InitializeForTutorial(resources);
    for (const Ref<SpriteRenderer>& tile : _tiles) tile->SetEnabled(false);
    ShowSprite(*_layerSprite, Tutorial);
    _layerSprite->Object()->SetLocalPosition(Vec2());
}

// ---- looks ----

void StoneItem::SetLayerSprite() {
    if (LayerCount() > int(std::size(StateSprites))) return;
    ShowSprite(*_layerSprite, StateSprites[LayerCount() - 1]);
    _layerSprite->Object()->SetLocalPosition(Vec2(0, LayerCount() == 1 ? -0.15f : -0.125f));
    _fuseParticle->Object()->SetActive(LayerCount() == 1);
}

void StoneItem::OnItemSetToCell() {
    GroupedItem::OnItemSetToCell();
    SetEffect();
}

void StoneItem::SetSprite(SpriteRenderer& tile, const GroupShape::Quarter& quarter) {
    const int sprite = ChooseTile(quarter);
    ShowSprite(tile, sprite);
    tile.SetFlipX(quarter.isRight && sprite != TopCornerRight);
    SceneObject& object = *tile.Object();
    if (quarter.IsInnerCorner())
        object.SetLocalPosition(Vec2(quarter.isRight ? 0.5f : -0.5f, quarter.isLower ? -0.6f : 0.4f));
    if (sprite == Mid) object.SetLocalRotation(90 * float(Random::Integer(0, 4)));
    if (!quarter.isLower) return;
    if (!quarter.vertical) object.SetLocalY(-0.355f);
    // The inner corner of the cell below covers this quarter.
    if (quarter.vertical && quarter.diagonal && !quarter.horizontal) tile.SetEnabled(false);
}

void StoneItem::SetEffect() {
    const int draw = Random::Integer(0, 10);
    if (draw > 7) return;
    ShowSprite(*_crackEffect, draw < 2 ? FirstBigCrack + (Random::Integer(0, 10) > 5)
                                       : FirstSmallCrack + Random::Integer(0, SmallCrackCount));
    _crackEffect->SetEnabled(true);
    _crackEffect->SetAlpha(Random::Number(0.8f, 1));
    _crackEffect->Object()->SetLocalPosition(Vec3(Random::Number(-0.15f, 0.15f), Random::Number(-0.2f, 0.2f), 1));
    _crackEffect->Object()->SetLocalRotation(float(Random::Integer(-30, 30)));
    if (Random::Integer(0, 10) > 4) _effectContainer->SetLocalScale(Vec2(-1, 1));
}

void StoneItem::ChangeSorting(::Sorting sorting) {
    GroupedItem::ChangeSorting(sorting);
    sorting.ApplyTo(*_crackEffect, LayerSpriteOrder - 1);
    sorting.ApplyTo(*_fuseParticle, LayerSpriteOrder + 2);
}

// ---- hits ----

void StoneItem::Execute(const ExecuteBy& executeBy) {
    if (IsGroupExplosion(executeBy)) {
        Removed = true;
        ScopeManager::LevelSessionScope()->CreateTask(Explode(executeBy));
    } else if (LayerCount() == 1) {
        StoneItemControllerService& stones = StoneItemControllerService::Instance();
        stones.PrepareExplosionOrder(CurrentCell(), 0, StoneGroupId);
        stones.StartExplosion(StoneGroupId);
    } else {
        PlayHitEffect(AudioTag::Item_Stone, ChipParticle);
        SetLayerCount(LayerCount() - 1);
        SetLayerSprite();
    }
}

void StoneItem::ExecuteByGloveItem(const ExecuteBy& executeBy) {
    SetLayerCount(1);
    ItemBase::ExecuteByGloveItem(executeBy);
}

Routine StoneItem::Explode(ExecuteBy executeBy) {
    const auto logicLock = StateService::Instance().LogicLock.Hold();
    PlayHitEffect(AudioTag::Item_Stone_Explode, _isFirstExplodedItem ? FirstExplodeParticle : ExplodeParticle);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    co_await Seconds(0.1f);
    ItemBase::Execute(executeBy);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
}

// ---- plane missiles ----

bool StoneItem::IsMostDamagedPart() const {
    return LayerCount() == StoneItemControllerService::Instance().GetMostDamagedLayerCount(StoneGroupId);
}

bool StoneItem::PlaneMachineSelfNeighborScoreCheck(Cell& neighborCell) {
    const auto* const neighbor = dynamic_cast<const StoneItem*>(neighborCell.LogicalItem());
    if (neighbor && neighbor->StoneGroupId == StoneGroupId) return false;
    return ItemBase::PlaneMachineSelfNeighborScoreCheck(neighborCell);
}
