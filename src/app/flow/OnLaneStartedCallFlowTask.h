#pragma once

#include "app/flow/FlowTask.h"

/// Carries a call to the moment when the home lane may run again.
class OnLaneStartedCallFlowTask final : public FlowTask {
public:
    explicit OnLaneStartedCallFlowTask(std::function<void()> action)
        : FlowTask(int(MainSceneFlowTaskOrder::OnLaneStartedCall)), _onLaneStartedAction(std::move(action)) {}
    Routine Run() override;

private:
    std::function<void()> _onLaneStartedAction;
};
