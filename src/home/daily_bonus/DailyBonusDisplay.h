#pragma once

#include "event_ui/EventDisplayBase.h"

class ActionButton;
class Animator;
class CountdownLabel;

/// The daily bonus in the right side panel, with the time until local midnight. It is a fixed child of the panel.
class DailyBonusDisplay final : public EventDisplayBase {
public:
    static void Describe(Description<DailyBonusDisplay>& d);
    static bool ShouldBeShown();

    Ref<ActionButton> Button;
    Ref<CountdownLabel> RemainingTimeText;
    Ref<::Animator> Animator;

    void SetActive(bool active);
    /// Runs on every layout pass of the panel.
    void Initialize() override;

private:
    static void ShowDailyBonusDialog();
    Routine PlayRandomExtraIdleAnimation();

    RoutineHandle _idleAnimationTask;
};

/// Receives the events of the display's animation.
class DailyBonusDisplayAnimationController final : public Component {
public:
    static void Describe(Description<DailyBonusDisplayAnimationController>& d);

    void PlaySpinAudio();
};
