/*
 * The retry dialog of rescue levels, which adds nothing to `ModeRetryDialog` but the flow state it
 * reports.
 */
#pragma once

#include "level/dialogs/ModeRetryDialog.h"

class RescueLevelRetryDialog final : public ModeRetryDialog {
public:
    static void Describe(Description<RescueLevelRetryDialog>& d) { d.Base<ModeRetryDialog>(); }

    UserFlowState FlowState() const override { return UserFlowState::RescueLevelRetryDialog; }
};
