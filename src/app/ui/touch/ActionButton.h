#pragma once

#include "app/ui/touch/ButtonBase.h"
#include "device/AudioTag.h"

enum class UserFlowAction;

/// The standard button: plays a click and haptic feedback, and runs its assigned action.
class ActionButton : public ButtonBase {
public:
    static void Describe(Description<ActionButton>& d);

    AudioTag ClickSound = AudioTag::UI_Click;
    bool SoundEnabled = true;
    bool HapticEnabled = true;

    void AssignAction(Callback<> action);
    /// Each press makes `flowAction` the current action of the user-flow statistics before `action` runs.
    void AssignAction(UserFlowAction flowAction, Callback<> action);
    /// For buttons that stay usable while the interface is locked, or obey another lock.
    void AssignLockCheck(std::function<bool()> isLockedCheckFunction) {
        CheckInputIsLocked = std::move(isLockedCheckFunction);
    }

    void Invoke(Vec2 touchPosition) override;

private:
    Callback<> _onClick;
};
