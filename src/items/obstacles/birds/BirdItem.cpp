/*
 * Lets a bird sit, fall and leave the board for its goal. A landing, or the removal of a parent or
 * ceiling item, runs the collection check; once it passes, the bird is marked, the goal is lowered
 * and a flight is built whose callbacks later free the cell, settle the delayed count and destroy
 * the object. The idle timer, the fall animation and the take-off all play their clips through one
 * controller, which stays idle-free while the bird falls or is due for removal.
 */
#include "items/obstacles/birds/BirdItem.h"

#include "board/Level.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "board/grid/SortingService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/core/Time.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "items/effects/FallDeformAnimation.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(BirdItemAnimationController);
REGISTER_COMPONENT(BirdItem);

// ---- clips ----

void BirdItemAnimationController::Describe(Description<BirdItemAnimationController>& d) {
    FIELDS(_animator, _birdItem);
}

void BirdItemAnimationController::PlayFallAnimation() { _animator->Play("Fall"); }
void BirdItemAnimationController::PlayFallBottomAnimation() { _animator->PlayAt("FallBottom", 0); }
void BirdItemAnimationController::PlayCollectAnimation() { _animator->Play("Collect"); }
void BirdItemAnimationController::StopAnimations() { _animator->Play("Idle"); }

void BirdItemAnimationController::OnStart() {
    // The random first wait keeps birds that start together from moving in step.
    _nextIdleAnimationTime = Time::Game() + Random::Number(IdleStartMinWaitTime, IdleStartMaxWaitTime);
}

void BirdItemAnimationController::Update() {
    if (Time::Game() < _nextIdleAnimationTime) return;
    const BirdItem& bird = *_birdItem;
    // While the bird falls or is leaving, the due time stays in the past, so this is asked again
    // each frame and an idle clip can start right after the landing. A tutorial bird skips these
    // state checks.
    if (bird.IsTutorialItem || !(bird.Removed || bird.WillBeRemoved() || bird.ItemFall->IsFalling()))
        PlayIdleAnimation(Random::Integer(0, 6));
}

void BirdItemAnimationController::PlayIdleAnimation(int variation) {
    static constexpr StateId Idles[] = {"BirdItemIdleAnimation_1", "BirdItemIdleAnimation_2", "BirdItemIdleAnimation_3",
                                        "BirdItemIdleAnimation_4", "BirdItemIdleAnimation_5"};
    const StateId idle = Idles[std::min(variation, 4)];  // the last one is twice as likely
    _animator->PlayAt(idle, 0);
    // The pause counts from the end of the clip: after a clip of 1 s the next one starts 3 to 4 s
    // after this one did.
    _nextIdleAnimationTime =
        Time::Game() + _animator->ClipLength(idle) + Random::Number(IdleMinWaitTime, IdleMaxWaitTime);
}

namespace {

class BirdFallDeformAnimation final : public FallDeformAnimation {
public:
    BirdFallDeformAnimation(ItemBase& item, BirdItemAnimationController& controller)
        : FallDeformAnimation(item), _controller(&controller) {}

    void PlayFallStartedAnimation() override { _controller->PlayFallAnimation(); }
    void PlayFallEndedAnimation(float) override { _controller->PlayFallBottomAnimation(); }
    void StopAnimations() override {
        // Unlike the two methods above, this one accepts an empty controller reference.
        if (_controller) _controller->StopAnimations();
    }

private:
    Ref<BirdItemAnimationController> _controller;
};

}  // namespace

// ---- the item ----

void BirdItem::Describe(Description<BirdItem>& d) {
    d.Base<ItemBase>();
    FIELDS(_birdItemAnimationController, _defaultHair, _flowerVariant, _capVariant, _winterHatVariant);
}

void BirdItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    const int variation = itemData.variation();
    // A hat replaces the hair, while the flower is worn with it. Variation 0 or an unknown number
    // leaves the plain hair.
    _defaultHair->SetActive(variation != Cap && variation != WinterHat);
    _flowerVariant->SetActive(variation == Flower);
    _capVariant->Object()->SetActive(variation == Cap);
    _winterHatVariant->Object()->SetActive(variation == WinterHat);
    Listen(ItemFall->OnFallEnded, [this](float) { CheckCollectionCondition(); });
    // A bird already at rest gets no further landing event, so the loss of what held or covered it
    // must repeat the check.
    Listen(OnParentItemRemove, [this] { CheckCollectionCondition(); });
    Listen(OnCeilItemRemoved, [this] { CheckCollectionCondition(); });
}

std::unique_ptr<FallDeformAnimation> BirdItem::GetFallDeformAnimation() {
    return std::make_unique<BirdFallDeformAnimation>(*this, *_birdItemAnimationController);
}

void BirdItem::ChangeSorting(::Sorting sorting) {
    ItemBase::ChangeSorting(sorting);
    // On the board the hats reach into the row above.
    const bool isOnBoard = sorting.LayerId == SortingLayerUtils::GameplayLayerId;
    const ::Sorting hats = isOnBoard ? SortingService::Instance().GetSortingForUpperCell(*this) : sorting;
    // The offset is the number of the item's own sprites, so it lies past each of their indices.
    for (const Ref<SpriteRenderer>& hat : {_capVariant, _winterHatVariant})
        hats.ApplyTo(*hat, int(_spriteRenderers.size()));
}

bool BirdItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    return executeBy.ExecuteType == ExecuteType::BottomTouch && ItemBase::IsExecutionConditionsMet(executeBy);
}

void BirdItem::CheckCollectionCondition() {
    const Cell* const cell = LogicalCell();
    // The cell is null after the take-off. A fall neighbour means that the column goes on below,
    // and a ceiling item still covers the bird. The last test stops a second collection while the
    // bird waits for its take-off.
    if (!cell || cell->FallNeighbor || cell->CeilItem() || WillBeRemoved()) return;
    // Leaving a covered cell or pausing in mid-fall also gets here. The check comes again when the bird has landed.
    if (GetLocalPosition().y > cell->FixedPosition.y) return;
    // This must come before the event and `Collect`: a call that gets back here from either then
    // returns early, and the goal is not lowered twice.
    SetWillBeRemoved(true);
    OnCollectionStarted.Raise();
    Collect();
}

void BirdItem::Collect() {
    LevelGoalService& goals = LevelGoalService::Instance();
    // The goal goes down now, but the delayed count only on arrival, and only if this call
    // reported a decrease.
    const bool isCounted = goals.DecreaseGoal(GoalType, {.delayed = true});
    const ::Sorting sorting = SortingService::Instance().GetSortingForCollection();
    const auto onTakeOff = [this, sorting] {
        ChangeSorting(sorting);
        SetLogicalCell(nullptr);
        _birdItemAnimationController->PlayCollectAnimation();
    };
    const auto onArrived = [this, isCounted] {
        if (isCounted) LevelGoalService::Instance().DecreaseDelayedCollectCount(GoalType);
        ItemBase::Execute(ExecuteBy(ExecuteType::BottomTouch, ExecuteClass::Automated));
    };
    const Vec3 goal = goals.GetGoalDisplayPosition(GoalType);
    if (goal == LevelGoalService::InvalidGoalTargetPosition) return Remove();
    std::make_shared<BirdCollectAnimation>(Object(), sorting.Order, onTakeOff)
        ->TryPlayCollectAnimation(goal, onArrived, [this] { DestroyItem(); });
}

// ---- the flight to the goal ----

void BirdCollectAnimation::AppendAnimation(Vec3 endPosition) {
    constexpr float Frame = 1 / 60.f;
    const auto birds = std::ranges::count_if(Level::Instance().CollectAnimationList, [](const auto& animation) {
        return dynamic_cast<BirdCollectAnimation*>(animation.get()) != nullptr;
    });
    // The jump uses absolute world heights taken from this one reading, so a bird moved during the
    // wait would be pulled back to its old place.
    const Vec3 start = Target->Position();
    // With one bird counted the wait is 10 frames, with three it is 12, or 0.2 s.
    CollectSequence.AppendInterval(float(birds + 9) * Frame);
    CollectSequence.AppendCallback([this] {
        _onStart();
        AudioService::Instance().Play(AudioTag::Item_Bird_Collect, AudioPlayMode::Time, 1);
        AudioService::Instance().Play(AudioTag::Item_Bird_Jump, AudioPlayMode::Frame, 3);
    });
    // From here the flight takes 3 + 17 + 10 + 8 + 43 = 81 frames, or 1.35 s; joined moves add no
    // time.
    CollectSequence.Append(MoveWorldYTo(Target, start.y - 0.224f, 3 * Frame).SetEase(Ease::InOutSine));
    CollectSequence.Append(MoveWorldYTo(Target, start.y + 1.58f, 17 * Frame).SetEase(Ease::InOutCubic));
    CollectSequence.AppendCallback([] {
        HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceBirdCollect);
        AudioService::Instance().Play(AudioTag::Item_Bird_Tweet);
    });
    CollectSequence.Append(MoveWorldYTo(Target, start.y + 1.36f, 10 * Frame).SetEase(Ease::InQuad));
    CollectSequence.Append(MoveWorldYTo(Target, start.y + 0.62f, 8 * Frame).SetEase(Ease::OutSine));
    // The bird drifts a twentieth of the way while it still sinks: for a goal 4 units to the
    // right, 0.2 here and 3.8 in the last move.
    CollectSequence.Join(
        MoveWorldXTo(Target, start.x + (endPosition.x - start.x) / 20, 8 * Frame).SetEase(Ease::InCubic));
    CollectSequence.Append(MoveWorldYTo(Target, endPosition.y, 43 * Frame).SetEase(Ease::InOutSine));
    CollectSequence.Join(MoveWorldXTo(Target, endPosition.x, 43 * Frame));
}
