/*
 * Runs two variants of one item. Initialize reads the variation from the item data, and Execute
 * branches on it: a magnet missile launches just its missile, while the other variant adds score,
 * lowers the goal, records the use and launches an airplane. Combos reuse this path by overriding
 * the templates and the statistics. The objects are recycled, so whatever an item changes on
 * itself, such as the fade, the particle or the variant flag, has to be undone in OnRecycle.
 */
#include "items/specials/PlaneMachineItem.h"

#include "analytics/LevelStatistics.h"
#include "app/resources/ItemResourcesObject.h"
#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "board/planes/PlaneMachineService.h"
#include "device/HapticFeedbackService.h"
#include "engine/render/SpriteRenderer.h"
#include "items/planes/PlaneMachineItemAnimationController.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(PlaneMachineItem);

static constexpr float PrelevelTrailScale = 0.822f;
static constexpr float FadeDuration = 0.1833333f;

void PlaneMachineItem::Describe(Description<PlaneMachineItem>& d) {
    d.Base<SpecialItem>();
    FIELD(_launchParticle).Optional();
    FIELD(_launchParticleRenderers).Optional();
    FIELD(_animationController).Optional();
}

void PlaneMachineItem::Initialize(const Data::Level::ItemData& itemData,
                                  const Asset<::ItemResourcesObject>& resources) {
    SpecialItem::Initialize(itemData, resources);
    // Other item types stop here and keep their own sprites, so for them the variant flag stays as
    // OnRecycle or construction left it, false.
    if (ItemType != ItemType::PlaneMachineItem) return;
    _isMagnetMissile = itemData.variation() == MagnetMissile;
    _spriteRenderers[Machine]->SetSprite(ItemResourcesObject()->GetSprite(_isMagnetMissile ? 1 : 0));
    if (_isMagnetMissile && _launchParticle) _launchParticle->Play();
}

Template<PlaneAbstractAirplaneSubItem> PlaneMachineItem::GetAirplaneTemplate() const {
    return PlaneMachineService::Instance().AirplaneSubItemTemplate;
}
Template<PlaneMissileSubItem> PlaneMachineItem::GetMissileTemplate() const {
    return PlaneMachineService::Instance().MissileSubItemTemplate;
}
void PlaneMachineItem::AddUseStatistics() const {
    LevelStatistics::Instance().PlaneMachineUsed(PlaneMachineItemUseType::Single);
}

/// No ivy grows over one that is about to go off.
bool PlaneMachineItem::CanBeInsideCellItem(int itemType) const {
    return itemType != ItemType::IvyItem || !_isMagnetMissile;
}

void PlaneMachineItem::Execute(const ExecuteBy& executeBy) {
    // Marked first, because CanFall depends on it: from here on the item no longer falls while its
    // launch is set up.
    SetWillBeRemoved(true);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    if (_isMagnetMissile) {
        PlaneMachineService::Instance().CreatePlaneMagnetMissileSubItem(*this);
    } else {
        // An item made by another item adds neither score nor goal progress, and nor does the
        // double combo. Otherwise a single plane machine adds 1 and other types add
        // ComboPlaneMachineScore.
        if (!GeneratedByAnotherItem && ItemType != ItemType::DoublePlaneMachineComboItem) {
            const int score = ItemType == ItemType::PlaneMachineItem ? 1 : ComboPlaneMachineScore;
            PlaneMachineGeneratorService::Instance().AddScore(Object()->Position(), score,
                                                              PlaneProgressParticleStartDelay(), !IsTutorialItem);
            LevelGoalService::Instance().TryDecreaseGoal(GoalType);
        }
        // Once the win flow has started the use is no longer counted, but the airplane still
        // launches.
        if (!StateService::Instance().LevelWinFlowStarted) AddUseStatistics();
        PlaneMachineService::Instance().CreateAirplaneSubItem(*this);
        LevelStrategyService::Instance().SpecialItemExecuted(*this);
    }
    SpecialItem::Execute(executeBy);
}

// ---- looks ----

void PlaneMachineItem::ChangeSorting(::Sorting sorting) {
    SpecialItem::ChangeSorting(sorting);
    for (const Ref<ParticleSystem>& renderer : _launchParticleRenderers) {
        renderer->SetLayerId(sorting.LayerId);
        // One order below the item keeps the particles behind it: with the item at 10 they draw at
        // 9.
        renderer->SetOrder(sorting.Order - 1);
    }
}

void PlaneMachineItem::PlayPlaceAnimation() { _animationController->PlayPlaceAnimation(); }

void PlaneMachineItem::PlayCreationAnimation() {
    switch (PopulateType) {
        // An item made by a match gets no animation from here.
        case ::PopulateType::Match: return;
        case ::PopulateType::PrelevelSelection:
            AddPrelevelTrail(PrelevelTrailScale);
            return _animationController->PlayCreationAnimationFromPrelevel();
        default: FadeIn();
    }
}

void PlaneMachineItem::FadeIn() {
    _sequence.Kill();
    _sequence = Sequence(this);
    for (const Ref<SpriteRenderer>& renderer : _spriteRenderers) {
        renderer->SetColor(Color::Clear());
        // Inserting every fade at time 0 runs them together; appending them would fade the
        // renderers one after another.
        _sequence.Insert(0, FadeTo(renderer, 1, FadeDuration));
    }
}

void PlaneMachineItem::PlayCreatedFromMagnetAnimation() {
    UpdateCreationSorting(PlaneMagnetCreationDuration);
    _animationController->PlayCreatedFromMagnetAnimation();
}

// ---- teardown ----

void PlaneMachineItem::Remove() {
    // Stops the fade before the base class removes the item, so that no tween goes on writing to
    // its renderers.
    _sequence.Kill();
    SpecialItem::Remove();
}

void PlaneMachineItem::OnRecycle() {
    SpecialItem::OnRecycle();
    _sequence.Kill();
    // Reset here because Initialize returns before writing the flag for other item types.
    _isMagnetMissile = false;
    if (_launchParticle) _launchParticle->Stop(StopMode::StopAndClear);
    if (_animationController) _animationController->ResetAnimator();
    _spriteRenderers[Machine]->SetColor(Color::White());  // it may have been recycled while fading in
}
