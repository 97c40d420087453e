#pragma once

#include "home/rewards/claim/ClaimDialog.h"

/// Presents the gift box of a set or the chest of an episode; see `StarTaskService::PlayEpisodeReward`.
class TaskRewardClaimDialog final : public ClaimDialog {
public:
    static constexpr const char* TemplatePath = "UI/TaskDialog/TaskRewardClaimDialog";
    static void Describe(Description<TaskRewardClaimDialog>& d) { d.Base<ClaimDialog>(); }

    UserFlowState FlowState() const override { return UserFlowState::TaskRewardClaimDialog; }
};
