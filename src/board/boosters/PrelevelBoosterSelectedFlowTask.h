#pragma once

#include "app/flow/BaseLevelSessionStartFlowTask.h"

/// Hands the boosters chosen before the level to the session that starts.
class PrelevelBoosterSelectedFlowTask final : public BaseLevelSessionStartFlowTask {
public:
    /// Takes inventory types.
    explicit PrelevelBoosterSelectedFlowTask(std::vector<int> selectedPrelevelBoosters)
        : BaseLevelSessionStartFlowTask(LevelSessionStartFlowTaskOrder::PrelevelBoosterSelected),
          _selectedPrelevelBoosters(std::move(selectedPrelevelBoosters)) {}
    Routine Run() override;

private:
    std::vector<int> _selectedPrelevelBoosters;
};
