#include "app/ui/touch/ActionButton.h"

#include "analytics/UserFlowStatisticsService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"

REGISTER_COMPONENT(ActionButton);

const AudioTag ActionButton::DefaultClickSound = AudioTag::UI_Click;

void ActionButton::Describe(Description<ActionButton>& d) {
    d.Base<ButtonBase>();
    FIELDS(ClickSound, SoundEnabled, HapticEnabled);
}

void ActionButton::AssignAction(Callback<> action) {
    _onClick = std::move(action);
    ChangeMeaning();
}
void ActionButton::AssignAction(UserFlowAction flowAction, Callback<> action) {
    AssignAction([flowAction, action = std::move(action)] {
        UserFlowStatisticsService::Instance().CurrentAction = flowAction;
        action();
    });
}

void ActionButton::Invoke(Vec2) {
    // Without sound the button must still work.
    if (AudioService* const audio = AudioService::Find(); audio && SoundEnabled)
        audio->Play(ClickSound, AudioPlayMode::Frame);
    if (HapticEnabled) HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
    _onClick();
}
