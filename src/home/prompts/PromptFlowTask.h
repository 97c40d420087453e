#pragma once

#include "home/MainSceneStateService.h"
#include "home/flow/BaseMainSceneFlowTask.h"

/// Base of the home tasks that open a prompt. The home scene's buttons stay locked until the prompt opens.
class PromptFlowTask : public BaseMainSceneDialogFlowTask {
public:
    using BaseMainSceneDialogFlowTask::BaseMainSceneDialogFlowTask;

    void OnLaneStarted() override { _buttonLocks = MainSceneStateService::Instance().HoldAllButtonLocksUntilTurn(); }
    void Kill() override { ReleaseButtons(); }

protected:
    void ReleaseButtons() { _buttonLocks = {}; }

private:
    LockHolds _buttonLocks;
};
