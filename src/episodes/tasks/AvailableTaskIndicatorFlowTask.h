#pragma once

#include "home/flow/BaseMainSceneFlowTask.h"

/// Shows the badge on the star counter once the stars of a won level have landed.
class AvailableTaskIndicatorFlowTask final : public BaseMainSceneFlowTask {
public:
    AvailableTaskIndicatorFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::AvailableTaskIndicator) {}

    std::optional<Wait> DelayBeforeRunSeconds() const override { return std::nullopt; }
    Routine Run() override;
};
