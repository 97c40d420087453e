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
    Ref<MarathonRewardIcon> RewardIcon;
    Ref<Text> LastRewardText;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::MarathonInfoDialog; }
};
