#pragma once

#include "items/rescue/GiantRescueItem.h"

/// The item of lava levels. It keeps its cells, and holds no lock, during its short flight to the totem pole.
class TotemItem final : public GiantRescueItem {
public:
    static void Describe(Description<TotemItem>& d) { d.Base<GiantRescueItem>(); }

private:
    void PlayCollectSequence(RescueLevelGoal& goal) override;
};
