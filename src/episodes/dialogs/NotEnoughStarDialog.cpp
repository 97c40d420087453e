/*
 * Leads on from a task that costs too much: the continue button tries to start the current level,
 * and the close button can bring the task dialog back. Initialize decides about the latter, since
 * the task dialog closes itself when it opens this one.
 */
#include "episodes/dialogs/NotEnoughStarDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "board/loading/LevelDataService.h"
#include "episodes/dialogs/TaskDialog.h"
#include "home/panels/MainScenePlayButtonService.h"

REGISTER_COMPONENT(NotEnoughStarDialog);

void NotEnoughStarDialog::Describe(Description<NotEnoughStarDialog>& d) {
    d.Base<DialogBase>();
    FIELD(_continueButton);
}

void NotEnoughStarDialog::Initialize(bool showTaskDialogOnClose) {
    _showTaskDialogOnClose = showTaskDialogOnClose;
    _continueButton->AssignAction(UserFlowAction::ContinueButton, [this] { OnContinue(); });
}

void NotEnoughStarDialog::OnCloseButtonPressed() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::Close;
    if (_showTaskDialogOnClose) OpenDialog<TaskDialog>("dialog");
    Close();
}

void NotEnoughStarDialog::OnContinue() {
    // If a level opens, the dialog closes with the scene.
    if (LevelDataService::IsReachedLastLevel() || MainScenePlayButtonService::Instance().TryPlayCurrentLevel()) Close();
}
