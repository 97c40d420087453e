/*
 * Asks the two questions that come before a kick. Ask sets up both dialogs alike: cancelling
 * closes, confirming runs one of two callbacks and then closes. The first dialog's confirm
 * callback opens the second with the same nickname and callbacks, and only the second one runs the
 * caller's onConfirm.
 */
#include "home/teams/dialogs/TeamKickDialogs.h"

#include "app/dialog/DialogService.h"
#include "app/platform/NetworkUtils.h"
#include "app/ui/touch/ActionButton.h"

REGISTER_COMPONENT(TeamInfoKickButton);
REGISTER_COMPONENT(TeamKickConfirmDialog);
REGISTER_COMPONENT(TeamKickWarningDialog);

void TeamInfoKickButton::AssignKickAction(std::function<void(int64_t)> action) {
    // The target is read at the tap, so one assignment serves whichever row was chosen last.
    ActionButton->AssignAction([this, action] { action(_targetUserId); });
}

void TeamKickFlowDialog::Describe(Description<TeamKickFlowDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(ConfirmButton, CancelButton, InfoText);
}

void TeamKickFlowDialog::Show(ShowOptions options) {
    options.overlay = true;
    DialogBase::Show(options);
}

void TeamKickFlowDialog::Ask(const std::string& question, std::function<void()> onConfirm,
                             std::function<void()> onNetworkUnavailable) {
    InfoText->SetText(question);
    CancelButton->AssignAction(UserFlowAction::TeamKickCancel, [this] { Close(); });
    ConfirmButton->AssignAction(UserFlowAction::TeamKickConfirm, [=, this] {
        // Checked at each question, since the connection can drop while one is open.
        NetworkUtils::IsThereConnection() ? onConfirm() : onNetworkUnavailable();
        Close();
    });
}

void TeamKickConfirmDialog::Initialize(const std::string& nickname, std::function<void()> onConfirm,
                                       std::function<void()> onNetworkUnavailable) {
    // Captures copies, because the parameters are gone by the time the player confirms.
    const auto showWarning = [=] { OpenDialog<TeamKickWarningDialog>(nickname, onConfirm, onNetworkUnavailable); };
    Ask(Format("Are you sure you want to\nkick {0}?", nickname.empty() ? "this player" : nickname), showWarning,
        onNetworkUnavailable);
}

void TeamKickWarningDialog::Initialize(const std::string& nickname, std::function<void()> onConfirm,
                                       std::function<void()> onNetworkUnavailable) {
    Ask(Format("{0} won't be\nable to rejoin your team.", nickname.empty() ? "This player" : nickname), onConfirm,
        onNetworkUnavailable);
}
