#pragma once

#include "engine/core/SceneObject.h"

class MarathonRewardIcon;
class ProgressBar;

/// The full bar in a level's quit warning: the step that a win would complete.
class MarathonEgoProgressBar final : public Component {
public:
    static void Describe(Description<MarathonEgoProgressBar>& d);

    Ref<MarathonRewardIcon> RewardIcon;
    Ref<ProgressBar> Bar;

    void Init();
};
