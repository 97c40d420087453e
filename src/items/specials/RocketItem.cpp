/*
 * Fires a pair of directions along a row or a column, with the orientation deciding the sprite,
 * the animation names and the call made on RocketService. Item data may leave the orientation
 * undetermined; it is then chosen by the booster service as soon as the rocket is set to a logical
 * cell. That has to happen before the animations or Execute need it, since both log an error
 * otherwise. Execute marks the item, lowers the goal, creates the sub items, and leaves the rest
 * to the base class.
 */
#include "items/specials/RocketItem.h"

#include "app/log/LogManager.h"
#include "app/random/RandomService.h"
#include "app/resources/ItemResourcesObject.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "board/specials/RocketService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/render/SpriteRenderer.h"
#include "items/specials/RocketItemAnimationController.h"
#include "level/LevelExceptionService.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(RocketItem);

static constexpr float PlaneProgressParticleStartDelay = 0.2f;
static constexpr float VerticalRocketMagnetCreationDuration = 1.17f, HorizontalRocketMagnetCreationDuration = 1.32f;
static constexpr float PrelevelTrailScale = 0.822f;
static constexpr float SoundPause = 0.05f;

void RocketItem::Describe(Description<RocketItem>& d) {
    d.Base<SpecialItem>();
    FIELD(_animationController);
}

void RocketItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    SpecialItem::Initialize(itemData, resources);
    SetOrientation(itemData.orientation());
}

// ---- orientation ----

void RocketItem::SetOrientation(int orientation) {
    _orientation = orientation;
    RelativeContainer()->SetLocalPosition(Vec2(0, orientation == Horizontal ? -0.01f : 0));
    // The orientation doubles as the sprite index: 0 for vertical, 1 for horizontal, and 2 while
    // it is undetermined.
    _spriteRenderers[0]->SetSprite(ItemResourcesObject()->GetSprite(orientation));
}

int RocketItem::SetOrientationAsBoosterItem(const Cell& target) {
    // Going through SetOrientation updates the sprite and the container offset together with the
    // value.
    SetOrientation(SpecialItemBoosterService::Instance().DetermineRocketBoosterDirection(target));
    return _orientation;
}

std::string RocketItem::GetOrientationName() const {
    if (_orientation == ToBeDetermined)
        LogManager::LogError(LogTag::Booster,
                             "Orientation name requested for rocket item with undetermined orientation!");
    // An undetermined orientation is logged above and then falls through to "Horizontal", so
    // callers still get a usable prefix for a state name.
    return _orientation == Vertical ? "Vertical" : "Horizontal";
}

void RocketItem::OnItemSetToCell() {
    SpecialItem::OnItemSetToCell();
    // Without a logical cell there is nothing to choose from, so the decision waits for the next
    // call.
    if (_orientation == ToBeDetermined && LogicalCell()) SetOrientationAsBoosterItem(*LogicalCell());
}

bool RocketItem::CanBeInsideCellItem(int itemType) const {
    return itemType != ItemType::IvyItem || !GeneratedByAnotherItem;
}

// ---- hits ----

bool RocketItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    // The sub items start from the physical cell, so a rocket that has none, such as one above the
    // board, does not go off.
    return SpecialItem::IsExecutionConditionsMet(executeBy) && PhysicalCell();
}

void RocketItem::Execute(const ExecuteBy& executeBy) {
    SetWillBeRemoved(true);
    LevelGoalService::Instance().TryDecreaseGoal(GoalType);
    // What the rocket strikes is hit by a rocket, whatever set this one off. The original cause
    // goes only to the base class at the end.
    const ExecuteBy hit(ExecuteType::Rocket, ExecuteClass::Booster);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceRocket);
    AudioService::Instance().Play(AudioTag::Item_Rocket_Explode, AudioPlayMode::Time, SoundPause);

    // A local copy, so the random fallback below decides this launch without changing the item's
    // own orientation or sprite.
    int orientation = _orientation;
    if (orientation == ToBeDetermined) {
        orientation = RandomService::Instance().Random(0, 2);
        LogManager::LogError(LogTag::Booster, "Rocket item with undetermined orientation executed!");
    }
    if (Cell* const cell = PhysicalCell()) {
        if (orientation == Vertical)
            RocketService::Instance().CreateRocketSubItemsAtCellVertical(*cell, hit, TakeComboCells());
        else
            RocketService::Instance().CreateRocketSubItemsAtCellHorizontal(*cell, hit, TakeComboCells());
    }
    // A rocket made by another item adds nothing to the plane machine score.
    if (!GeneratedByAnotherItem)
        AddPlaneMachineScore(1, PlaneProgressParticleStartDelay +
                                    LevelExceptionService::Instance().GetPlaneProgressParticleDelayOffset());
    LevelStrategyService::Instance().SpecialItemExecuted(*this);
    SpecialItem::Execute(executeBy);
}

// ---- looks ----

void RocketItem::PlayItemCreatedAnimation(float duration) {
    SpecialItem::PlayItemCreatedAnimation(duration);
    if (PopulateType == ::PopulateType::Match) PlayMergeParticle();
}

void RocketItem::PlayCreationAnimation() {
    if (PopulateType == ::PopulateType::PrelevelSelection) {
        AddPrelevelTrail(PrelevelTrailScale);
        _animationController->PlayCreationAnimationFromPrelevel(_orientation == Vertical);
    } else {
        _animationController->PlayCreationAnimation(GetOrientationName());
    }
}

void RocketItem::PlayCreatedFromMagnetAnimation() {
    // The durations differ, 1.17 seconds for vertical and 1.32 for horizontal, so the orientation
    // must be settled by now.
    UpdateCreationSorting(_orientation == Vertical ? VerticalRocketMagnetCreationDuration
                                                   : HorizontalRocketMagnetCreationDuration);
    _animationController->PlayCreatedFromMagnetAnimation(GetOrientationName());
}

void RocketItem::OnRecycle() {
    // The orientation is not reset, because Initialize sets it again from the item data.
    SpecialItem::OnRecycle();
    if (_animationController) _animationController->ResetAnimator();
}
