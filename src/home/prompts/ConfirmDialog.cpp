#include "home/prompts/ConfirmDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/ui/touch/ActionButton.h"

REGISTER_COMPONENT(ConfirmDialog);

void ConfirmDialog::Describe(Description<ConfirmDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(YesButton, NoButton);
}

void ConfirmDialog::Initialize(std::function<void()> onYesAction, std::function<void()> onNoAction) {
    _onYesAction = std::move(onYesAction);
    _onNoAction = std::move(onNoAction);
    YesButton->AssignAction([this] { OnYesButton(); });
    NoButton->AssignAction([this] { OnNoButton(); });
}

void ConfirmDialog::Answer(UserFlowAction action, bool closes, const std::function<void()>& callback) {
    UserFlowStatisticsService::Instance().CurrentAction = action;
    if (closes) Close();
    if (callback) callback();
}
