#include "level/ui/top/EventDisplayEffectController.h"

#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"

REGISTER_COMPONENT(EventDisplayEffectController);

void EventDisplayEffectController::Describe(Description<EventDisplayEffectController>& d) {
    METHOD(OnProgressAnimationHit);
}

void EventDisplayEffectController::OnProgressAnimationHit() {
    AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
}
