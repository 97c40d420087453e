#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;

/// Sends a player without lives to the team page of the home scene.
class FreeLivesAbstractDialog : public DialogBase {
public:
    static void Describe(Description<FreeLivesAbstractDialog>& d);
    Ref<::ActionButton> ActionButton;

    void Initialize();

protected:
    virtual UserFlowAction GetActionButtonFlowAction() const = 0;

private:
    void MoveToSocialPage();
};

/// The variant for a player who has a team to ask.
class FreeLivesAskLivesDialog final : public FreeLivesAbstractDialog {
public:
    static constexpr const char* TemplatePath = "UI/Pages/SocialPage/FreeLivesAskLivesDialog";
    static void Describe(Description<FreeLivesAskLivesDialog>& d) { d.Base<FreeLivesAbstractDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::FreeLivesAskLivesDialog; }

protected:
    UserFlowAction GetActionButtonFlowAction() const override { return UserFlowAction::FreeLivesAskLivesButton; }
};

/// The variant for a player who could join a team.
class FreeLivesJoinTeamDialog final : public FreeLivesAbstractDialog {
public:
    static constexpr const char* TemplatePath = "UI/Pages/SocialPage/FreeLivesJoinTeamDialog";
    static void Describe(Description<FreeLivesJoinTeamDialog>& d) { d.Base<FreeLivesAbstractDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::FreeLivesJoinTeamDialog; }

protected:
    UserFlowAction GetActionButtonFlowAction() const override { return UserFlowAction::FreeLivesJoinTeamButton; }
};
