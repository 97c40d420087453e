#include "items/obstacles/covers/ChainItem.h"

#include "app/AudioTag.h"
#include "app/random/RandomService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "items/effects/WrongMoveAnimation.h"

REGISTER_COMPONENT(ChainItemAnimationController);
REGISTER_COMPONENT(ChainItem);

void ChainItemAnimationController::Describe(Description<ChainItemAnimationController>& d) { FIELD(_animator); }

void ChainItemAnimationController::TriggerShakeAnimation(int order) {
    _shakeSequence.Kill();
    _shakeSequence = DelayedCall(float(order) * ShakeDelayFactor, [this] { PlayShakeAnimation(); }, this);
}

void ChainItemAnimationController::PlayShakeAnimation() {
    _animator->PlayAt(RandomService::Instance().Random(0, 2) == 0 ? "ChainShakeAnimation1" : "ChainShakeAnimation2", 0);
}

void ChainItemAnimationController::PlayWrongMoveAnimation() { _animator->PlayAt("ChainShakeAnimation3_wrongclick", 0); }

// ---- the item's looks ----

void ChainItem::Describe(Description<ChainItem>& d) {
    d.Base<CeilItem>();
    FIELDS(_top, _topPatch, _left, _bottom, _baseShadow, _bottomShadow, _bottomShadowFill);
    FIELDS(_overlaySortingGroup, _bodySortingGroup, _animationController);
}

void ChainItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    CeilItem::InitializeForTutorial(resources);
    for (const Ref<SceneObject>& shadow : {_baseShadow, _bottomShadow, _bottomShadowFill}) shadow->SetActive(false);
}

// Boards are built from the bottom left, so each chain draws the links to its left and below.
void ChainItem::OnItemSetToCell() {
    CeilItem::OnItemSetToCell();
    if (!LogicalCell()) return;
    _top->SetActive(!LogicalCell()->Neighbor(Direction::Up));
    ShowBottomLink(TryGetChainItem(Direction::Down));
    ShowLeftLink(TryGetChainItem(Direction::Left));
    SetAnimationOrders(this);
}

ChainItem* ChainItem::TryGetChainItem(Direction direction) const {
    const Cell* const neighbor = LogicalCell()->Neighbor(direction);
    return neighbor ? dynamic_cast<ChainItem*>(neighbor->CeilItem()) : nullptr;
}

void ChainItem::ShowLeftLink(bool show) {
    _left->SetActive(show);
    _topPatch->SetActive(show && _top->IsActive());
}

void ChainItem::ShowBottomLink(bool show) {
    _bottom->SetActive(show);
    _bottomShadow->SetActive(!show);
    _bottomShadowFill->SetActive(show);
}

void ChainItem::SetAnimationOrders(ChainItem* topItem) {
    int order = 0;
    for (ChainItem* chain = topItem; chain; chain = chain->TryGetChainItem(Direction::Down))
        chain->_animationOrder = order++;
}

void ChainItem::ChangeSorting(::Sorting sorting) {
    Sorting = sorting;
    sorting.ApplyTo(*_bodySortingGroup);
    sorting.ApplyTo(*_overlaySortingGroup, 5);
    sorting.ApplyTo(*_spriteRenderers[0], 10);
}

std::unique_ptr<WrongMoveAnimation> ChainItem::GetWrongMoveAnimation() {
    return std::make_unique<OwnWrongMoveAnimation>(*this, [this] { _animationController->PlayWrongMoveAnimation(); });
}

// ---- hits ----

bool ChainItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    const bool isMagnetTrigger =
        executeBy.ExecuteClass == ExecuteClass::Automated && executeBy.ExecuteType == ExecuteType::MagnetTrigger;
    const bool isBlast =
        executeBy.ExecuteClass == ExecuteClass::Booster && executeBy.ExecuteType != ExecuteType::Magnet;
    return (isMagnetTrigger || isBlast) && CeilItem::IsExecutionConditionsMet(executeBy);
}

void ChainItem::Execute(const ExecuteBy& executeBy) {
    if (ChainItem* const right = TryGetChainItem(Direction::Right)) right->ShowLeftLink(false);
    if (ChainItem* const above = TryGetChainItem(Direction::Up)) above->ShowBottomLink(false);
    SetAnimationOrders(TryGetChainItem(Direction::Down));
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    PlayHitEffect(AudioTag::Item_Chain_Explode, 0);
    CeilItem::Execute(executeBy);
}
