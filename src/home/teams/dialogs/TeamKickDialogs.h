#pragma once

#include "app/dialog/DialogBase.h"
#include "home/pages/SpeechBubbleButton.h"

/// The bubble that the leader opens on a member's row.
class TeamInfoKickButton final : public RowBubbleButton {
public:
    static void Describe(Description<TeamInfoKickButton>& d) { d.Base<SpeechBubbleButton>(); }

    void AssignKickAction(std::function<void(int64_t userId)> action);
    /// Returns whether the target has changed.
    bool SetTargetUserId(int64_t userId) { return std::exchange(_targetUserId, userId) != userId; }

private:
    int64_t _targetUserId = 0;
};

/// One of the two questions before a kick. Both lie over the team's info dialog.
class TeamKickFlowDialog : public DialogBase {
public:
    static void Describe(Description<TeamKickFlowDialog>& d);

    Ref<ActionButton> ConfirmButton, CancelButton;
    Ref<Text> InfoText;

    void Show(ShowOptions options = {}) override;

protected:
    void Ask(const std::string& question, std::function<void()> onConfirm, std::function<void()> onNetworkUnavailable);
};

class TeamKickConfirmDialog final : public TeamKickFlowDialog {
public:
    static constexpr const char* TemplatePath = "UI/Pages/SocialPage/TeamKickConfirmDialog";
    static void Describe(Description<TeamKickConfirmDialog>& d) { d.Base<TeamKickFlowDialog>(); }

    /// `onConfirm` runs only after the second question.
    void Initialize(const std::string& nickname, std::function<void()> onConfirm,
                    std::function<void()> onNetworkUnavailable);
    UserFlowState FlowState() const override { return UserFlowState::TeamKickConfirmDialog; }
};

class TeamKickWarningDialog final : public TeamKickFlowDialog {
public:
    static constexpr const char* TemplatePath = "UI/Pages/SocialPage/TeamKickWarningDialog";
    static void Describe(Description<TeamKickWarningDialog>& d) { d.Base<TeamKickFlowDialog>(); }

    void Initialize(const std::string& nickname, std::function<void()> onConfirm,
                    std::function<void()> onNetworkUnavailable);
    UserFlowState FlowState() const override { return UserFlowState::TeamKickWarningDialog; }
};
