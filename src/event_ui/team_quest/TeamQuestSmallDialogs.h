#pragma once

#include "event_ui/frame/BaseEventTutorialDialog.h"
#include "home/prompts/ConfirmDialog.h"

/// Sends a player without a team to the social page. The info dialog opens when they come back with one.
class TeamQuestJoinTeamDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/TeamQuest/TeamQuestJoinTeamDialog";
    static void Describe(Description<TeamQuestJoinTeamDialog>& d);

    Ref<::ActionButton> ActionButton;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::TeamQuestJoinTeamDialog; }

private:
    void MoveToSocialPage();
};

/// Asks before the held quest is given up. Without a network, yes leaves it open.
class TeamQuestLeaveConfirmDialog final : public ConfirmDialog {
public:
    static constexpr const char* TemplatePath = "UI/TeamQuest/TeamQuestLeaveConfirmDialog";
    static void Describe(Description<TeamQuestLeaveConfirmDialog>& d) { d.Base<ConfirmDialog>(); }

    UserFlowState FlowState() const override { return UserFlowState::TeamQuestLeaveConfirmDialog; }

private:
    UserFlowAction YesAction() const override { return UserFlowAction::TeamQuestConfirmYesButton; }
    UserFlowAction NoAction() const override { return UserFlowAction::TeamQuestConfirmNoButton; }
    bool CanCloseOnYesButton() const override;
};

class TeamQuestTutorialDialog final : public BaseEventTutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/TeamQuest/TeamQuestTutorialDialog";
    static void Describe(Description<TeamQuestTutorialDialog>& d) { d.Base<BaseEventTutorialDialog>(); }

    UserFlowState FlowState() const override { return UserFlowState::TeamQuestTutorialDialog; }

private:
    void SetTutorialShown() override;
};
