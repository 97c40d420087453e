#pragma once

#include <vector>

#include "app/NotBuiltYet.h"

struct LabyrinthStep {
    int LevelNo = 0;
    int RewardAmount = 0;
};

/// One labyrinth: a row of levels with a reward for each.
class LabyrinthParty {
public:
    int StepCount() const { return int(_steps.size()); }
    const LabyrinthStep& GetStep(int index) const { return _steps.at(size_t(index)); }
    /// The step that the player has reached, or -1.
    int GetLastLabyrinthStep() const {
        NOT_BUILT_YET("the steps of a labyrinth and the stored progress");
        return -1;
    }

private:
    std::vector<LabyrinthStep> _steps;
};
