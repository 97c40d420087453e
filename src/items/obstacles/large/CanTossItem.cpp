#include "items/obstacles/large/CanTossItem.h"

#include "app/ui/effects/ParticleController.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "board/loading/ItemBuilder.h"
#include "board/match/MatchGroup.h"
#include "board/planes/PlanePriorityData.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/util/Random.h"
#include "items/effects/WrongMoveAnimation.h"
#include "items/giants/PlaceholderItem.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(CanSubItem);
REGISTER_COMPONENT(CanTossItem);

void CanSubItem::Describe(Description<CanSubItem>& d) { FIELD(_animator); }

bool CanSubItem::HopsUp(int totalCount) const {
    switch (_id) {
        case 0: return false;
        case 1: return totalCount < 5;
        case 2: return totalCount <= 5;
        case 6: return totalCount < 9;
        case 7: return totalCount <= 9;
        default: return true;
    }
}

void CanSubItem::PlayShakeAnimation(int totalCount, int randomFactor) {
    static constexpr StateId Up[] = {"CanItemShakeUp1", "CanItemShakeUp2", "CanItemShakeUp3"};
    static constexpr StateId Down[] = {"CanItemShakeDown1", "CanItemShakeDown2", "CanItemShakeDown3",
                                       "CanItemShakeDown4", "CanItemShakeDown5"};
    if (_id >= totalCount) return;
    _animator->PlayAt(HopsUp(totalCount) ? Up[(randomFactor + _id) % 3] : Down[Random::Integer(0, 5)], 0);
}

void CanTossItem::Describe(Description<CanTossItem>& d) {
    d.Base<RectangularGiantItem>();
    FIELDS(_animator, _cans);
}

void CanTossItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    RectangularGiantItem::Initialize(itemData, resources, {2, 2});
    SetLayerCount(std::min(itemData.layercount(), int(_cans.size())));
    for (int i = 0; i < int(_cans.size()); ++i) {
        _cans[size_t(i)]->Initialize(i);
        if (i >= LayerCount()) _cans[size_t(i)]->Remove();
    }
}

PlaceholderItem* CanTossItem::CreatePlaceholderItem() {
    return ItemBuilder::Instance().CreatePlaceholderItem<CanTossPlaceholderItem>(*this);
}

// ---- hits ----

bool CanTossItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    if (executeBy.ExecuteType == ExecuteType::Bomb) return ItemBase::IsExecutionConditionsMet(executeBy);
    return !Removed && !WillBeRemoved();
}

bool CanTossItem::Touches(const ItemBase& cube) const {
    const Cell* const cell = cube.PhysicalCell();
    if (!cell) return false;
    // In half cells from the middle, the eight cells that share an edge with the block all lie at this distance.
    const GridPoint offset = cell->Coordinate - LogicalCell()->Coordinate;
    const int x = 2 * offset.x - 1, y = 2 * offset.y - 1;
    return x * x + y * y == 10;
}

void CanTossItem::Execute(const ExecuteBy& executeBy) {
    if (executeBy.ExecuteClass != ExecuteClass::Match || !executeBy.MatchGroup) return RemoveLayer(executeBy);
    for (const ItemBase* const cube : executeBy.MatchGroup->MatchItems)
        if (LayerCount() > 0 && Touches(*cube)) RemoveLayer(executeBy);
}

void CanTossItem::ExecuteByGloveItem(const ExecuteBy& executeBy) {
    while (LayerCount() > 0) KnockDownCan(executeBy);
}

void CanTossItem::RemoveLayer(const ExecuteBy& executeBy) {
    AudioService::Instance().Play(AudioTag::Item_CanToss_Can);
    KnockDownCan(executeBy);
    if (LayerCount() > 0) PlayShakeAnimation();
}

void CanTossItem::KnockDownCan(const ExecuteBy& executeBy) {
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    SetLayerCount(LayerCount() - 1);
    CanSubItem& can = *_cans[size_t(LayerCount())];
    can.Remove();
    PlayCanParticle(can);
    if (LayerCount() > 0) return IncreaseScore();
    PlayParticleAt(ExplodeParticle, RelativeContainer()->Position());
    AudioService::Instance().Play(AudioTag::Item_CanToss_Explode);
    ItemBase::Execute(executeBy);
}

// ---- looks ----

void CanTossItem::PlayCanParticle(const CanSubItem& can) const {
    constexpr float TiltLeft = 12.4f, TiltRight = -13.5f;  // of the can's flight, from straight up
    ParticleController* const particle = SpawnParticle(CanParticle);
    if (!particle) return;
    particle->Object()->SetPosition(can.Object()->Position());
    particle->Object()->SetLocalRotation(Random::Integer(0, 10) < 6 ? TiltLeft : TiltRight);
    particle->Play();
}

void CanTossItem::PlayShakeAnimation() {
    _animator->PlayAt("Shake", 0);
    const int randomFactor = Random::Integer(0, 3);
    for (const Ref<CanSubItem>& can : _cans) can->PlayShakeAnimation(LayerCount(), randomFactor);
}

std::unique_ptr<WrongMoveAnimation> CanTossItem::GetWrongMoveAnimation() {
    return std::make_unique<OwnWrongMoveAnimation>(*this, [this] {
        AudioService::Instance().Play(AudioTag::UI_WrongMove);
        PlayShakeAnimation();
    });
}

// ---- plane missiles ----

bool CanTossItem::PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem*) {
    ++IncomingPlaneMissileHit;
    return false;
}

bool CanTossItem::PlaneMachineSelfNeighborScoreCheck(Cell& neighborCell) {
    return neighborCell.PlanePriorityData->IsOverTreshold;
}
