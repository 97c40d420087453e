/*
 * Gives up the button locks held since the lane started, records an automatic show and opens the
 * explanation.
 */
#pragma once

#include "analytics/UserFlowStatisticsService.h"
#include "device/notifications/NotificationService.h"
#include "home/prompts/PromptFlowTask.h"

/// Explains notifications before the system asks about them.
class NotificationAllowPopupFlowTask final : public PromptFlowTask {
public:
    NotificationAllowPopupFlowTask() : PromptFlowTask(MainSceneFlowTaskOrder::NotificationAllowPopup) {}

    Routine Run() override {
        ReleaseButtons();
        UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::PreNotificationAutomaticShow;
        NotificationService::Instance().ShowPreNotificationDialog();
        // `Run` gives the dialog one frame and doesn't itself wait for the answer.
        co_await NextFrame();
    }
};
