#pragma once

#include "app/flow/FlowTask.h"

/// Base of what happens first in every attempt at a level.
class BaseLevelSessionStartFlowTask : public FlowTask {
public:
    explicit BaseLevelSessionStartFlowTask(LevelSessionStartFlowTaskOrder order) : FlowTask(int(order)) {}

    void Register(FlowTaskFlags flags = {}) { Register(FlowTaskLaneType::LevelSessionStart, flags); }
    /// Always registers on the session-start lane.
    void Register(FlowTaskLaneType, FlowTaskFlags flags) override {
        FlowTask::Register(FlowTaskLaneType::LevelSessionStart, flags);
    }
};
