#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"

/// One goal in the top panel: its icon and how many are still to collect.
class GoalDisplay : public Component {
public:
    static void Describe(Description<GoalDisplay>& d) { NOT_BUILT_YET("goal displays"); }
    void IncreaseAnimationCount() {}
    void PlayCollectAnimation() {}
    void UpdateAmount(int amount) {}
};
