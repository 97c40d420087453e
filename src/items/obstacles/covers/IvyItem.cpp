#include "items/obstacles/covers/IvyItem.h"

#include "app/AudioTag.h"
#include "app/resources/ResourcesService.h"
#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "items/effects/WrongMoveAnimation.h"

REGISTER_COMPONENT(IvyItemAnimationController);
REGISTER_COMPONENT(IvyItem);

void IvyItemAnimationController::Describe(Description<IvyItemAnimationController>& d) {
    FIELDS(SpriteRenderers, ShadowSpriteRenderer, _animator, _topSpriteRenderer);
}

void IvyItemAnimationController::Initialize(int delay, bool isFirstVariation, bool isUpperCellEmpty) {
    _delay = float(delay) * DelayMultiplier;
    _isFirstVariation = isFirstVariation;
    _topSpriteRenderer->SetEnabled(isUpperCellEmpty);
}

void IvyItemAnimationController::PlayShakeAnimation() {
    _shakeSequence.Kill();
    _shakeSequence = DelayedCall(
        _delay, [this] { _animator->PlayAt(_isFirstVariation ? "Variation-01" : "Variation-02", 0); }, this);
}

void IvyItemAnimationController::PlaySpreadAnimation() {
    _animator->PlayAt(_isFirstVariation ? "Spread-01" : "Spread-02", 0);
}

// ---- the item's looks ----

void IvyItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    CeilItem::InitializeForTutorial(resources);
    CreateVisual(0, true, true);
}

void IvyItem::CreateVisual(int delay, bool isFirstVariation, bool isUpperCellEmpty) {
    const char* const path = isFirstVariation ? "SubItems/IvySubItem01" : "SubItems/IvySubItem02";
    _animationController =
        Instantiate(ResourcesService::Instance().GetTemplate<IvyItemAnimationController>(path), RelativeContainer());
    _animationController->Initialize(delay, isFirstVariation, isUpperCellEmpty);
    _spriteRenderers = _animationController->SpriteRenderers;
}

void IvyItem::SetLocalPosition(Vec3 position) {
    CeilItem::SetLocalPosition(position);
    const Cell* const cell = PhysicalCell();
    if (_animationController || !cell) return;
    const auto [x, y] = cell->Coordinate;
    CreateVisual(cell->Grid.Height - 1 - y, (x + y) % 2 == 0, !cell->Neighbor(Direction::Up));
}

Vec3 IvyItem::GetLocalPosition() const {
    return _isSpreading && LogicalCell() ? LogicalCell()->FixedPosition : CeilItem::GetLocalPosition();
}

void IvyItem::ChangeSorting(::Sorting sorting) {
    CeilItem::ChangeSorting(sorting);
    sorting.ApplyTo(*_animationController->ShadowSpriteRenderer,
                    IsTutorialItem ? -1 : -SortingService::Instance().IvyItemShadowOffset);
}

std::unique_ptr<WrongMoveAnimation> IvyItem::GetWrongMoveAnimation() {
    return std::make_unique<OwnWrongMoveAnimation>(*this, [this] { _animationController->PlayShakeAnimation(); });
}

// ---- spreading ----

void IvyItem::StartSpreading(Vec3 origin) {
    StateService& state = StateService::Instance();
    _winHold = state.WinLock.Hold();
    _logicHold = state.LogicLock.Hold();
    _isSpreading = true;
    Object()->SetLocalPosition(origin);  // only the picture: for the rules it is in its cell already
    _animationController->PlaySpreadAnimation();
    MoveTo(Object(), LogicalCell()->FixedPosition, Random::Number(0.4f, 0.8f))
        .SetEase(Ease::OutBack)
        .OnComplete([this] { EndSpreading(); });
}

void IvyItem::EndSpreading() {
    _isSpreading = false;
    _winHold.Release();
    _logicHold.Release();
}

// ---- hits ----

ItemBase* IvyItem::CoveredItem() const {
    return LogicalCell() ? LogicalCell()->PhysicalItemWithoutCeilItem() : nullptr;
}

bool IvyItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    return (!_isSpreading || CoveredItem()) && CeilItem::IsExecutionConditionsMet(executeBy);
}

bool IvyItem::IsExecutionConditionsMetForGloveItem(const ExecuteBy& executeBy) {
    return !_isSpreading && CeilItem::IsExecutionConditionsMetForGloveItem(executeBy);
}

void IvyItem::Execute(const ExecuteBy& executeBy) {
    ItemBase* const covered = CoveredItem();
    if (covered && _isSpreading && executeBy.ExecuteType != ExecuteType::MagnetTrigger)
        return covered->TryExecute(executeBy);
    if (covered && executeBy.ExecuteType == ExecuteType::Magnet) covered->TryExecute(executeBy);
    EndSpreading();
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    PlayHitEffect(AudioTag::Item_Ivy_Explode, 0);
    CeilItem::Execute(executeBy);
}
