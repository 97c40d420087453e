#pragma once

#include "event_ui/frame/BaseEventTutorialDialog.h"
#include "tutorials/framework/TutorialBase.h"

class DefaultTutorialDialog;
class LightningDuelInfoDialog;

/// The duel's rules in three pictures. The join tutorial, which follows it, records that they were shown.
class LightningDuelTutorialDialog final : public BaseEventTutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/LightningDuel/LightningDuelTutorialDialog";
    static void Describe(Description<LightningDuelTutorialDialog>& d);

    Ref<Text> PrizeText;

    UserFlowState FlowState() const override { return UserFlowState::LightningDuelTutorialDialog; }

private:
    void SetTutorialShown() override {}
    void OnCreate() override;
};

/// Points at the join button of the open info dialog until the player presses it.
class LightningDuelJoinTutorial final : public TutorialBase {
public:
    explicit LightningDuelJoinTutorial(DefaultTutorialDialog& dialog);

    std::string GetTutorialName() const override { return "Lightning Duel Join Tutorial"; }
    void Show() override;
    void End() override;

private:
    void HighlightArea() override;
    Routine PointAtJoinButton();

    Ref<DefaultTutorialDialog> _defaultTutorialDialog;
    Ref<LightningDuelInfoDialog> _infoDialog;
};
