#pragma once

#include "level/dialogs/quit/ModeQuitDialog.h"

/// Asks whether to give up a rescue level. The countdown goes on until the player does.
class RescueLevelQuitDialog final : public ModeQuitDialog {
public:
    static void Describe(Description<RescueLevelQuitDialog>& d) { d.Base<AbstractLevelQuitDialog>(); }

    UserFlowState FlowState() const override { return UserFlowState::RescueLevelQuitDialog; }

private:
    void BeforeQuit() override;
    /// Stays hidden below the retry dialog until the attempt ends.
    void AfterQuit() override;
};
