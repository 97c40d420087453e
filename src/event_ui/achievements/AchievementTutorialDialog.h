#pragma once

#include "event_ui/frame/BaseEventTutorialDialog.h"

/// Explains achievements, over their overview.
class AchievementTutorialDialog final : public BaseEventTutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/Achievement/AchievementTutorialDialog";
    static void Describe(Description<AchievementTutorialDialog>& d) { d.Base<BaseEventTutorialDialog>(); }
    static void Open(UserFlowAction action);

    UserFlowState FlowState() const override { return UserFlowState::AchievementTutorial; }

private:
    void SetTutorialShown() override;
};
