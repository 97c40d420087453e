/*
 * Passes a number from an animation clip to the haptic service; Describe lists Play so that clips
 * can call it.
 */
#include "level/ui/HapticFeedbackAnimatorController.h"

#include "device/HapticFeedbackService.h"

REGISTER_COMPONENT(HapticFeedbackAnimatorController);

void HapticFeedbackAnimatorController::Describe(Description<HapticFeedbackAnimatorController>& d) { METHOD(Play); }
void HapticFeedbackAnimatorController::Play(int intensity) {
    HapticFeedbackService::Instance().PlayHapticFeedback(intensity);
}
