#include "app/ui/touch/ActionButton.h"

#include "app/AppHost.h"
#include "app/AudioTag.h"
#include "app/UserFlow.h"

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
        AppHost::Instance().SetUserFlowAction(flowAction);
        action();
    });
}

void ActionButton::Invoke(Vec2) {
    if (SoundEnabled) AppHost::Instance().PlaySound(ClickSound);
    if (HapticEnabled) AppHost::Instance().PulseForTap();
    _onClick();
}
