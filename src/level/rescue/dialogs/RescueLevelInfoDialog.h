#pragma once

#include "app/dialog/DialogBase.h"

class NumberLabel;

/// Offers the rescue level that is due, at home. The player may play it, skip it for good, or decide later.
class RescueLevelInfoDialog final : public DialogBase {
public:
    static void Describe(Description<RescueLevelInfoDialog>& d);

    Ref<ActionButton> PlayButton, SkipButton;
    Ref<NumberLabel> RewardText;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::RescueLevelInfoDialog; }
};
