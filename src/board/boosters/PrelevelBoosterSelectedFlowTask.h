#pragma once

#include "app/flow/BaseLevelSessionStartFlowTask.h"
#include "data/inventory/InventoryType.h"

/// Hands the boosters chosen before the level to the session that starts, if the level has a panel that places them.
class PrelevelBoosterSelectedFlowTask final : public BaseLevelSessionStartFlowTask {
public:
    explicit PrelevelBoosterSelectedFlowTask(std::vector<InventoryType> selectedPrelevelBoosters)
        : BaseLevelSessionStartFlowTask(LevelSessionStartFlowTaskOrder::PrelevelBoosterSelected),
          _selectedPrelevelBoosters(std::move(selectedPrelevelBoosters)) {}
    Routine Run() override;

private:
    std::vector<InventoryType> _selectedPrelevelBoosters;
};
