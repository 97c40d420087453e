#pragma once

#include "event_ui/frame/EventInfoDialog.h"

class MarathonRewardIcon;
class ProgressBar;
class Text;

/// Explains the marathon: the step in progress, the grand prize and the time left.
class MarathonInfoDialog final : public EventInfoDialog {
public:
    static constexpr const char* TemplatePath = "UI/Marathon/MarathonInfoDialog";
    static void Describe(Description<MarathonInfoDialog>& d);

    Ref<ProgressBar> Bar;
    Ref<MarathonRewardIcon> RewardIcon, LastRewardIcon;
    Ref<Text> LastRewardText;
    Ref<SceneObject> LastRewardCoins;  // stands in for the icon if the last reward is coins

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::MarathonInfoDialog; }
};
