/*
 * Connects the two buttons to their answers. Both answers report to analytics and close the
 * dialog, but only consent calls for the system's request and leaves a mark in the user
 * properties.
 */
#include "home/prompts/PreNotificationDialog.h"

#include "analytics/TessarAnalytics.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/ui/touch/ActionButton.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/notifications/NotificationService.h"

REGISTER_COMPONENT(PreNotificationDialog);

void PreNotificationDialog::Describe(Description<PreNotificationDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(AllowButton, DenyButton);
}

void PreNotificationDialog::Initialize() {
    // No action is passed here because the handler records the consent itself, through a call of
    // its own.
    AllowButton->AssignAction([this] { OnAllowButtonClick(); });
    DenyButton->AssignAction(UserFlowAction::PreNotificationDenyButton, [this] { OnDenyButtonClick(); });
}

void PreNotificationDialog::OnAllowButtonClick() {
    UserFlowStatisticsService::Instance().ExceptionalPreNotificationAllow();
    NotificationService::Instance().RequestAuthorization();
    UserPropertiesDao::Instance().SetKey(NotificationService::AllowedFromPopupKey, "1");
    // Replaces the current action before `Close`, so the closing isn't put down to an earlier one.
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::Close;
    TessarAnalytics::SendNotificationPopupData(1);
    Close();
}

void PreNotificationDialog::OnDenyButtonClick() {
    TessarAnalytics::SendNotificationPopupData(0);
    Close();
}
