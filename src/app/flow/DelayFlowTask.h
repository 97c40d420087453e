#pragma once

#include "app/flow/FlowTask.h"

/// Waits for a time, with the buttons locked.
class DelayFlowTask final : public FlowTask {
public:
    DelayFlowTask(FlowTaskLaneType laneType, int order, float delay, bool checkAlreadyCompleted)
        : FlowTask(order), _delay(delay), _laneType(laneType), _checkAlreadyCompleted(checkAlreadyCompleted) {}

    using FlowTask::Register;
    void Register() { Register(_laneType, {.checkAlreadyCompleted = _checkAlreadyCompleted}); }
    Routine Run() override;

private:
    const float _delay;  // seconds
    const FlowTaskLaneType _laneType;
    const bool _checkAlreadyCompleted;
};
