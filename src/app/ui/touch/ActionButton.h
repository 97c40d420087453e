#pragma once

#include "app/ui/touch/ButtonBase.h"

enum class AudioTag;
struct UserFlowAction;

/// The standard button: plays a click and haptic feedback, and runs its assigned action.
class ActionButton : public ButtonBase {
public:
    static void Describe(Description<ActionButton>& d);

    AudioTag ClickSound = DefaultClickSound;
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
    /// Defined in the source file, so that a new sound doesn't recompile everything that uses buttons.
    static const AudioTag DefaultClickSound;

    Callback<> _onClick;
};
