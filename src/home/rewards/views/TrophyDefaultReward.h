#pragma once

#include "home/rewards/views/TappableReward.h"

/// The bundle of boosters for the lower ranks of a tournament or league. It flies to the play button as one piece.
class TrophyDefaultReward final : public TappableReward {
public:
    static constexpr const char* TemplatePath = "UI/TrophyTournament/TrophyDefaultReward";
    static void Describe(Description<TrophyDefaultReward>& d);

    Ref<SceneObject> RewardContainer;  // the part that flies

    void PlayHitActions() override;
    void PlayBounceAnimation() { Animator->PlayAt("bounce", 0); }
    void StartCollectToSourceAnimation(IClaimAnimation& host) override { Run(PlayAnimation(&host)); }

private:
    Routine PlayAnimation(IClaimAnimation* host);
};
