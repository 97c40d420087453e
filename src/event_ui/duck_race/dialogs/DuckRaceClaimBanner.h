#pragma once

#include "event_ui/duck_race/dialogs/DuckRaceClaimDialog.h"

/// Slides over the player's lane after a finish in the top three, and starts the claim.
class DuckRaceClaimBanner final : public Component {
public:
    static void Describe(Description<DuckRaceClaimBanner>& d);

    Ref<SceneObject> RelativeContainer;
    Ref<ActionButton> ClaimButton;
    Ref<::Animator> Animator;
    std::vector<Ref<SceneObject>> Chests;  // by rank

    bool IsBannerActivated() const { return _rank > 0; }
    /// Only the first call counts.
    void ShowClaimBanner(int rank, DuckRaceClaimActions actions, bool isAnimated);
    void ClaimReward();

private:
    int _rank = 0;
    bool _isClaimed = false;
    DuckRaceClaimActions _actions;
};
