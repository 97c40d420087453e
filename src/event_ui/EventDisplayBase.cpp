/*
 * Switches the plate behind an event display between a default and a green one. Each is created
 * from its template the first time it is needed and kept, so later updates only change which of
 * the two is active.
 */
#include "event_ui/EventDisplayBase.h"

#include "app/resources/ResourcesService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(EventDisplayBackgroundAndTimerView);

void EventDisplayBackgroundAndTimerView::Describe(Description<EventDisplayBackgroundAndTimerView>& d) {
    FIELDS(RemainingTimeText, BackgroundContainer, BackgroundFillSprite);
}

void EventDisplayBase::Describe(Description<EventDisplayBase>& d) {
    FIELDS(ScaleFixer, EventDisplayBackgroundPositionOffset);
    FIELD(DisplayContainer).Optional();
}

void EventDisplayBase::UpdateBackgroundAndTimerView() {
    Ref<Plate>&claimPlate = _claimEventDisplayBackgroundView, &defaultPlate = _defaultEventDisplayBackgroundView;
    // The container is the parent of the plates, so without it there is nothing to show and plates
    // that still exist are removed.
    if (!DisplayContainer) {
        if (claimPlate) claimPlate->Destroy();
        if (defaultPlate) defaultPlate->Destroy();
        return;
    }
    const bool isRewardWaiting = CheckRewardStatus();
    // A reference to the member, so the assignment below fills the matching field and the next
    // update reuses the plate.
    Ref<Plate>& plate = isRewardWaiting ? claimPlate : defaultPlate;
    if (!plate)
        plate = PrepareBackgroundAndTimerView(ResourcesService::Instance().GetTemplate<Plate>(
            isRewardWaiting ? "UI/EventDisplayBackgroundAndTimerViewGreen" : "UI/EventDisplayBackgroundAndTimerView"));
    CurrentEventDisplayBackgroundView = plate;
    // Either plate may not have been created yet, hence both checks.
    if (claimPlate) claimPlate->Object()->SetActive(isRewardWaiting);
    if (defaultPlate) defaultPlate->Object()->SetActive(!isRewardWaiting);
}

EventDisplayBase::Plate* EventDisplayBase::PrepareBackgroundAndTimerView(const Template<Plate>& plateTemplate) {
    const Ref<Plate> plate = Instantiate(plateTemplate, DisplayContainer.Get());
    // A positive offset means down: 0.5 puts the disc at y -0.5.
    plate->BackgroundContainer->SetLocalPosition(Vec2(0, -EventDisplayBackgroundPositionOffset));
    return plate.Get();
}
