#pragma once

#include "event_ui/frame/BaseEventTutorialDialog.h"

class CountdownLabel;
class Text;

/// Invites the player to the race, or to its next try.
class DuckRaceJoinDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/DuckRace/DuckRaceJoinDialog";
    static void Describe(Description<DuckRaceJoinDialog>& d);

    Ref<ActionButton> PlayButton, InfoButton;
    Ref<CountdownLabel> RemainingTimeText;
    Ref<Text> InformationText;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::DuckRaceJoinDialog; }
    void PlayShowAnimation() override;

private:
    void OnPlayButtonPressed();

    bool _didPlayShowAnimation = false;
};

/// Explains the race before the first join, and behind the info buttons.
class DuckRaceTutorialDialog final : public BaseEventTutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/DuckRace/DuckRaceTutorialDialog";
    static void Describe(Description<DuckRaceTutorialDialog>& d) { d.Base<BaseEventTutorialDialog>(); }

    UserFlowState FlowState() const override { return UserFlowState::DuckRaceTutorial; }
    void Show(ShowOptions = {}) override { DialogBase::Show({.overlay = true, .modalAlpha = BackdropAlpha}); }

private:
    void SetTutorialShown() override;
};
