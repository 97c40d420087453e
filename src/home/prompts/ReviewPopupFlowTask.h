/*
 * Gives up the button locks, records that the prompt came up automatically and opens it; `Run`
 * ends at once and leaves the answer to the dialog.
 */
#pragma once

#include "analytics/UserFlowStatisticsService.h"
#include "home/prompts/PromptFlowTask.h"
#include "home/prompts/ReviewUtils.h"

/// Asks for a review of the game.
class ReviewPopupFlowTask final : public PromptFlowTask {
public:
    ReviewPopupFlowTask() : PromptFlowTask(MainSceneFlowTaskOrder::ReviewPopup) {}

    Routine Run() override {
        ReleaseButtons();
        UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::PreRateUsAutomaticShow;
        ReviewUtils::ShowReviewDialog();
        co_return;
    }
};
