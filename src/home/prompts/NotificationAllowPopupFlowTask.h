#pragma once

#include "app/NotBuiltYet.h"
#include "home/flow/BaseMainSceneFlowTask.h"

/// Explains notifications before the system asks about them.
class NotificationAllowPopupFlowTask final : public BaseMainSceneDialogFlowTask {
public:
    NotificationAllowPopupFlowTask() : BaseMainSceneDialogFlowTask(MainSceneFlowTaskOrder::NotificationAllowPopup) {}
    Routine Run() override {
        NOT_BUILT_YET("prompts of the home scene");
        co_return;
    }
};
