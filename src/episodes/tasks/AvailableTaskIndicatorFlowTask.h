#pragma once

#include "engine/core/Time.h"
#include "home/flow/BaseMainSceneFlowTask.h"

/// Shows the badge on the star counter once the stars of a won level have landed.
class AvailableTaskIndicatorFlowTask final : public BaseMainSceneFlowTask {
public:
    AvailableTaskIndicatorFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::AvailableTaskIndicator) {}

    std::optional<Wait> DelayBeforeRunSeconds() const override { return std::nullopt; }
    void OnLaneStarted() override { _laneStartTime = Time::Game(); }
    Routine Run() override;

private:
    double _laneStartTime = 0;
};
