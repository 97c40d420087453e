#pragma once

#include "data/rewards/RewardData.h"
#include "engine/core/SceneObject.h"

/// Shows what can be won: each reward as a still icon in the slot with the same index, on the "Dialog" layer.
/// `sortingOffset` is added to the icons' orders, which start at 150.
void ShowRewardIcons(const RewardList& rewards, const std::vector<Ref<SceneObject>>& slots, int sortingOffset = 0);
