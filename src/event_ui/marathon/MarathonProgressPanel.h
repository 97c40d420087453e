#pragma once

#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"
#include "home/pages/IHomePageAnimated.h"

class ActionButton;
class CountdownLabel;
class MarathonCollectItemIcon;
class MarathonRewardIcon;
class ProgressBar;

/// The strip below the top bar: how far the player is in the running marathon, and the next reward.
class MarathonProgressPanel final : public Component, public IHomePageAnimated {
public:
    static void Describe(Description<MarathonProgressPanel>& d);

    Ref<SceneObject> Content;  // active only while the marathon is played
    Ref<ProgressBar> Bar;
    Ref<CountdownLabel> TimerText;
    Ref<ActionButton> BarButton;
    Ref<MarathonCollectItemIcon> CollectItemIcon;
    Ref<MarathonRewardIcon> RewardIcon;
    /// While it is set, changes of the event wait, so that the bar doesn't jump.
    bool ProgressAnimationPlaying = false;

    void Initialize();
    void ShowPanel(bool show) { Object()->SetActive(show); }
    /// While the bar is shown, the side panels are placed lower.
    bool IsContentActive() const { return Content->IsActive(); }
    /// Fills the bar from what it shows to the stored progress, and lets the player claim each step on the way.
    Routine PlayProgressAnimation();

    Vec3 GetTargetPosition() const override { return {0, _targetPositionY, 0}; }
    Vec2 GetBoundingBox() const override;
    SceneObject* GetTransform() const override { return Object(); }

private:
    void InitPanel();
    Routine FillBar(int progress);
    Routine ClaimStep(int nextStep);
    static void ShowMarathonInfoDialog();

    float _targetPositionY = 0;
};
