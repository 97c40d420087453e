#pragma once

#include "engine/core/SceneObject.h"

/// Shows the rewards of the puzzle or the reflex party as still icons, one in each slot.
class PartyRewardIcons final : public Component {
public:
    static void Describe(Description<PartyRewardIcons>& d);

    bool IsReflexParty = false;
    std::vector<Ref<SceneObject>> RewardTransforms;
    int SortingOffset = 0;

    void OnCreate() override;
};
