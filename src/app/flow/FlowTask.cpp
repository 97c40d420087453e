#include "app/flow/FlowTask.h"

#include "app/flow/FlowTaskService.h"

void FlowTask::Register(FlowTaskLaneType laneType, FlowTaskFlags flags) {
    FlowTaskService::Instance().Register(laneType, shared_from_this(), flags);
}

Routine FlowTask::BeforeRun() { co_return; }
