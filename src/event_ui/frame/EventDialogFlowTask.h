#pragma once

#include "app/dialog/DialogService.h"
#include "app/flow/FlowTaskLane.h"
#include "home/prompts/PromptFlowTask.h"

/// Base of the home tasks that open an event's dialog and wait until all dialogs are closed. The home scene's buttons
/// are locked until the dialog opens.
class EventDialogFlowTask : public PromptFlowTask {
public:
    using PromptFlowTask::PromptFlowTask;

    Routine Run() override;
    /// Registers the task unless the home lane holds an equal one in `where`. Returns whether it did.
    bool RegisterOnce(FlowTaskSearch where = {.active = true, .upcoming = true, .completed = true});

protected:
    virtual void OpenEventDialog() = 0;
    /// Optional further steps: right after opening, and when every dialog is closed.
    virtual Routine AfterOpening() { co_return; }
    virtual Routine AfterClosing() { co_return; }
};
