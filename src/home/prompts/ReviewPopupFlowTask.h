#pragma once

#include "app/NotBuiltYet.h"
#include "home/flow/BaseMainSceneFlowTask.h"

/// Asks for a review of the game.
class ReviewPopupFlowTask final : public BaseMainSceneDialogFlowTask {
public:
    ReviewPopupFlowTask() : BaseMainSceneDialogFlowTask(MainSceneFlowTaskOrder::ReviewPopup) {}
    Routine Run() override {
        NOT_BUILT_YET("prompts of the home scene");
        co_return;
    }
};
