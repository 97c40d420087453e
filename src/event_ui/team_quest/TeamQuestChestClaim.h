#pragma once

#include "home/rewards/IClaimAnimation.h"

class ClaimStage;

/// Shows the opening of one team chest: it jumps off the bar, waits for a tap in the middle of the screen, and sends
/// its rewards to their panels. They have been paid before it starts.
class TeamQuestChestClaim final : public Component, public IClaimAnimation {
public:
    static constexpr const char* TemplatePath = "UI/TeamQuest/TeamQuestChestClaim";
    static void Describe(Description<TeamQuestChestClaim>& d);

    Ref<ClaimStage> Stage;

    /// The chest starts at `place`. `dialogBody` is hidden meanwhile, so that the home scene's panels can be seen.
    Routine Play(int rank, Ref<SceneObject> place, Ref<SceneObject> dialogBody);

private:
    Sorting GetSortingOffset() const override;
    void PlayFadeOutText() override;
    void PlayFadeOutAnimation() override;
    void OnAnimationFinished(bool) override { _finished.Set(); }
    SceneObject* GetTransform() const override { return Object(); }

    Signal _finished;
};
