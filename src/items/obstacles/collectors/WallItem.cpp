#include "items/obstacles/collectors/WallItem.h"

#include "app/resources/ItemResourcesObject.h"
#include "app/ui/text/BitmapNumberDisplay.h"
#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "board/obstacles/WallItemControllerService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "items/obstacles/groups/GroupShape.h"
#include "level/GamePlaySceneUI.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(WallItem);

void WallItem::Describe(Description<WallItem>& d) {
    d.Base<CeilItem>();
    FIELDS(_wallSpriteRenderer, _backingSpriteRenderer, _jointSpriteRenderer, _jointCornerSpriteRenderer);
    FIELDS(_dynamiteSpriteRenderer, _dynamiteGlowSpriteRenderer, _dynamiteBackEffectSpriteRenderer);
    FIELDS(_dynamiteFrontEffectSpriteRenderer, _dialSprites, _collectAnimator, _collectTarget, _sparksBig,
           _sparksSmall);
    FIELDS(_numberDisplay, _hitParticle);
}

void WallItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    CeilItem::Initialize(itemData, resources);
    WallGroupId = itemData.itemgroupid();
    if (itemData.scale() > 0) _dynamiteScale = itemData.scale();
    if (itemData.offset_size() >= 2) _dynamiteOffset = {itemData.offset(0), itemData.offset(1)};
    SetUp(::MatchType(itemData.color()), itemData.variation(), itemData.layercount());
}

void WallItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    CeilItem::InitializeForTutorial(resources);
    WallGroupId = -1;
    SetUp(::MatchType::Blue, -1, 10);
    _wallSpriteRenderer->SetSprite(resources->GetSprite(TutorialWall));
    _collectTarget->SetActive(true);
}

void WallItem::SetUp(::MatchType color, int order, int capacity) {
    _color = color;
    _order = order;
    SetLayerCount(capacity);
    _numberDisplay->Sprites.assign(_resources->Sprites.begin() + FirstDigit,
                                   _resources->Sprites.begin() + FirstDigit + 10);
    _counter.Initialize(capacity, *_numberDisplay);
    _sparksSmall->SetActive(capacity <= SparkingCount);
    const Asset<Sprite> dynamite = _resources->GetSprite(FirstDynamite + int(color) - 1);
    _dynamiteSpriteRenderer->SetSprite(dynamite);
    _dynamiteGlowSpriteRenderer->SetSprite(dynamite);
}

void WallItem::OnItemSetToCell() {
    CeilItem::OnItemSetToCell();
    Cell* const cell = LogicalCell();
    if (!cell) return;
    _fallHold = cell->FallLockCounter.Hold();
    cell->ToggleItems(false);
    WallItemControllerService::Instance().Register(*this);
    UpdateSprites();
}

// ---- looks ----

void WallItem::UpdateBomb(Vec3 position, int topPosition) {
    constexpr Vec2 CellMiddle(0, 0.1f);  // cells are drawn a little above their grid points
    _collectTarget->SetActive(true);
    _collectTarget->SetLocalScale(_dynamiteScale);
    _collectTarget->SetPosition(position + CellMiddle + _dynamiteOffset);
    _topCellPosition = topPosition;
    UpdateSorting(true);
}

void WallItem::UpdateSprites() {
    const GroupShape shape(*this, WallGroupId);
    // Boards are built from the left, so the left neighbour has chosen its brick already.
    const auto* const left = shape.Continues(Direction::Left)
                                 ? dynamic_cast<const WallItem*>(LogicalCell()->Neighbor(Direction::Left)->CeilItem())
                                 : nullptr;
    if (!left)
        _brick = WallBrick::RandomLeftCorner();
    else if (shape.Continues(Direction::Right))
        _brick = WallBrick::RandomMiddle(left->_brick);
    else
        _brick = WallBrick::RandomRightCorner(left->_brick);
    _wallSpriteRenderer->SetSprite(_resources->GetSprite(_brick.spriteIndex));
    _wallSpriteRenderer->SetFlipX(_brick.isFlipped);
    if (shape.Continues(Direction::Down)) UpdateJoints(shape);
}

void WallItem::UpdateJoints(const GroupShape& shape) {
    const auto show = [this](SpriteRenderer& joint, Picture picture, bool isFlipped) {
        joint.SetSprite(_resources->GetSprite(picture));
        joint.SetFlipX(isFlipped);
        joint.SetEnabled(true);
    };
    const bool left = shape.Continues(Direction::Left), downLeft = shape.Continues(Direction::DownLeft);
    if (!left || !shape.Continues(Direction::Right)) return show(*_jointSpriteRenderer, EndJoint, left);
    if (downLeft && shape.Continues(Direction::DownRight))
        return show(*_jointSpriteRenderer, MiddleJoint, _brick.IsJointFlipNeeded());
    show(*_jointCornerSpriteRenderer, downLeft ? RightJointCorner : LeftJointCorner, false);
    _jointCornerSpriteRenderer->Object()->SetLocalPosition(Vec2(downLeft ? 0 : 0.015f, -0.613f));
}

void WallItem::ChangeSorting(::Sorting sorting) {
    Sorting = sorting;
    sorting.ApplyTo(*_backingSpriteRenderer, -1);
    sorting.ApplyTo(*_wallSpriteRenderer);
    sorting.ApplyTo(*_jointSpriteRenderer, 10);
    sorting.ApplyTo(*_jointCornerSpriteRenderer, 10);

    ::Sorting dynamite = sorting;  // above every row of the wall
    if (const Cell* const cell = LogicalCell()) {
        const int columnSize = SortingService::Instance().ColumnSize;
        dynamite.Order = std::min(sorting.Order + _topCellPosition * columnSize,
                                  columnSize * (cell->Grid.Height + SortingService::ColumnOffset));
    }
    dynamite.ApplyTo(*_dynamiteBackEffectSpriteRenderer, 10);
    dynamite.ApplyTo(*_dynamiteSpriteRenderer, 11);
    dynamite.ApplyTo(*_dynamiteFrontEffectSpriteRenderer, 12);
    for (size_t i = 0; i < _dialSprites.size(); ++i) dynamite.ApplyTo(*_dialSprites[i], 14 + int(i));
    dynamite.ApplyTo(*_dynamiteGlowSpriteRenderer, 15);
}

// ---- collecting ----

void WallItem::OnItemCollectCompleted() {
    _counter.OnCubeArrived();
    _hitParticle->Play();
    if (_counter.Remaining() <= SparkingCount) _sparksSmall->SetActive(true);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    AudioService::Instance().Play(AudioTag::Item_Wall_Tick);
    PlayCollectAnimation();
    if (!_counter.IsComplete()) return;
    _animationReset.Kill();
    WallItemControllerService& walls = WallItemControllerService::Instance();
    ScopeManager::LevelSessionScope()->CreateTask(Explode(walls.GetWallItems(*this)));
    walls.Unregister(*this);
}

void WallItem::PlayCollectAnimation() {
    _collectAnimator->SetBool("collect", _counter.IsAnyInFlight());
    if (_counter.IsAnyInFlight()) return;
    _collectAnimator->SetBool("single_collect", true);
    _animationReset.Kill();
    _animationReset = DelayedCall(
        35 / 60.f,
        [this] {
            _collectAnimator->SetBool("collect", false);
            _collectAnimator->SetBool("single_collect", false);
        },
        this);
}

// ---- the explosion ----

Routine WallItem::Explode(std::vector<WallItem*> wallItems) {
    co_await While([] { return StateService::Instance().FallExist; });
    co_await Until([this] {
        const Animator::StateInfo current = _collectAnimator->Current();
        return current.Is("CollectEnd") && current.normalizedTime >= 1 / 6.f;
    });
    AudioService::Instance().Play(AudioTag::Item_Wall_Explode);
    _sparksSmall->SetActive(false);
    _sparksBig->SetActive(true);
    _collectAnimator->PlayAt("WallItemExplodeAnimation", 0);
    co_await Seconds(1);

    PlayParticleAt(DynamiteParticle, _collectTarget->Position());
    GamePlaySceneUI::Instance().ShakeAll(0.3f, 0.15f, 0.15f);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    for (WallItem* const wall : wallItems) wall->Uncover();
    _counter.ReleaseBoard();
}

void WallItem::Uncover() {
    LogicalCell()->ToggleItems(true);
    _fallHold.Release();
    TryExecute(ExecuteBy(ExecuteType::Collect, ExecuteClass::Match));
}

bool WallItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    return executeBy.ExecuteClass == ExecuteClass::Match && executeBy.ExecuteType == ExecuteType::Collect &&
           CeilItem::IsExecutionConditionsMet(executeBy);
}

void WallItem::Execute(const ExecuteBy& executeBy) {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    PlayParticle(WallParticle);
    CeilItem::Execute(executeBy);
}
