/*
 * Opens the team quest's dialogs through the shared dialog service and answers whether one of them
 * is on top. Creating a dialog may yield nothing, so the results are tested before use. The
 * methods that close or query look the service up with `Find` and accept that there is none.
 */
#include "event_ui/team_quest/TeamQuestDialogService.h"

#include "app/dialog/DialogService.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestSmallDialogs.h"

void TeamQuestDialogService::ShowInfoDialog(std::function<void()> onComplete) {
    // What its views create later keeps the orders of their templates, and would be hidden on a higher level.
    DialogService::Instance().CloseAllDialogs({.animate = false});
    // Held in a `Ref` and not a plain pointer, because the dialog is tested again after
    // `Initialize`, which may have ended it.
    const Ref<TeamQuestInfoDialog> dialog = DialogService::Instance().CreateDialog<TeamQuestInfoDialog>();
    if (dialog) dialog->Initialize(std::move(onComplete));
    if (dialog) dialog->Show();  // it may have closed itself
}

void TeamQuestDialogService::ShowTeamJoinDialog() { OpenDialog<TeamQuestJoinTeamDialog>(); }

void TeamQuestDialogService::ShowTutorialDialog(std::function<void()> onContinue) {
    auto* const dialog = DialogService::Instance().CreateDialog<TeamQuestTutorialDialog>();
    if (!dialog) return;
    dialog->Initialize(std::move(onContinue));
    dialog->Show({.overlay = true, .modalAlpha = TeamQuestTutorialDialog::BackdropAlpha});
}

void TeamQuestDialogService::CloseInfoDialog() {
    const DialogService* const dialogs = DialogService::Find();
    // Does nothing if there is no service or if the info dialog is not the one it returns.
    if (auto* const dialog = dialogs ? dialogs->GetOpenedTopDialog<TeamQuestInfoDialog>() : nullptr) dialog->Abandon();
}

bool TeamQuestDialogService::IsQuestDialogOnTop() {
    const DialogService* const dialogs = DialogService::Find();
    const DialogBase* const top = dialogs ? dialogs->CurrentDialog() : nullptr;
    // A cast of a null pointer yields null, so the answer is false when no dialog is open.
    return dynamic_cast<const TeamQuestInfoDialog*>(top) || dynamic_cast<const TeamQuestLeaveConfirmDialog*>(top);
}
