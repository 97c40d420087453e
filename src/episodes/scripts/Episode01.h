#pragma once

#include "episodes/framework/EpisodeOld.h"

/// "Eternal Love". The first tutorials of the home scene play in it: they direct Orvo in his dressing room, and then
/// move on to the sea and switch its lights on.
class Episode01 final : public EpisodeOld {
public:
    static void Describe(Description<Episode01>& d);

    void Initialize(int episodeNo, float pageWidth, EpisodeShowReason reason) override;

    void PlayOrvoTalkingAnimation(bool useCrossFade);
    void PlayOrvoShowingFirstTaskAnimation();
    void PlayOrvoShowingSecondTaskAnimation();
    void PlayOrvoThumbsUpAnimation();
    void PlayOrvoIdleAnimation();
    /// In the world. His speech is placed relative to it.
    Vec3 GetOrvoPosition() const;

    /// Fades to the second set. The wait ends when the screen is black and the set changes.
    Wait ScrollToSet2();
    void PlaySet2LightAnimation();
    void OnNextSetShown() override { PlaySet2LightAnimation(); }

private:
    void ClearSets() override;
    void SetCurrentState(DoneTasks done) override;
    Routine PlayMapAction(int actionId) override;
    Routine PlayFinalShow(float delay) override;
    bool ShouldUpdateButtons() const override;

    void ClearSet2();
    void SetActiveSet2Lights(bool isActive);

    Ref<Animator> _orvoAnimator;
    Ref<Animator> _set2BackgroundAnimator;
    Ref<SceneObject> _set1OrvoTransform;
    Ref<SceneObject> _set1OrvoBang;  // tousled
    Ref<SceneObject> _set1OrvoHair;  // combed
};
