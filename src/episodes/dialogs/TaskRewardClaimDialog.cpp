/*
 * Registers the reward dialog's component type, which builds on `ClaimDialog`.
 */
#include "episodes/dialogs/TaskRewardClaimDialog.h"

REGISTER_COMPONENT(TaskRewardClaimDialog);
