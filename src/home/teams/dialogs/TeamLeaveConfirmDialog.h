#pragma once

#include "app/dialog/DialogBase.h"

/// Asks before the player leaves the team.
class TeamLeaveConfirmDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/Pages/SocialPage/TeamLeaveConfirmDialog";
    /// Warns that the player's part in the team quest will be lost.
    static constexpr const char* TeamQuestProgressTemplatePath =
        "UI/Pages/SocialPage/TeamLeaveTeamQuestProgressConfirmDialog";
    /// Also warns that the player is out until the next team quest.
    static constexpr const char* TeamQuestTemplatePath = "UI/Pages/SocialPage/TeamLeaveTeamQuestFailConfirmDialog";
    static void Describe(Description<TeamLeaveConfirmDialog>& d);

    Ref<ActionButton> YesButton, NoButton;

    void Initialize(int triggerChannel);
    UserFlowState FlowState() const override { return UserFlowState::TeamLeaveConfirmDialog; }
};
