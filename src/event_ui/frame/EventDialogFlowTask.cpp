/*
 * Runs an event prompt as one routine: it opens the subclass's dialog, waits until no dialog is
 * left open, and lets the subclass add steps around that wait.
 */
#include "event_ui/frame/EventDialogFlowTask.h"

#include "app/flow/FlowTaskService.h"

Routine EventDialogFlowTask::Run() {
    ReleaseButtons();
    OpenEventDialog();
    co_await AfterOpening();
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
    co_await AfterClosing();
}

bool EventDialogFlowTask::RegisterOnce(FlowTaskSearch where) {
    if (FlowTaskService::Instance().Contains(FlowTaskLaneType::MainScene, *this, where)) return false;
    Register();
    return true;
}
