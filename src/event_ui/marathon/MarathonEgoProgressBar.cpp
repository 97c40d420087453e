/*
 * Fills the bar and its icon for the current marathon step, passing that step's target as both
 * progress and target so that the bar is full whatever progress is stored.
 */
#include "event_ui/marathon/MarathonEgoProgressBar.h"

#include "app/ui/widgets/ProgressBar.h"
#include "event_ui/marathon/MarathonRewardIcon.h"
#include "events/marathon/MarathonEventService.h"

REGISTER_COMPONENT(MarathonEgoProgressBar);

void MarathonEgoProgressBar::Describe(Description<MarathonEgoProgressBar>& d) { FIELDS(RewardIcon, Bar); }

void MarathonEgoProgressBar::Init() {
    const MarathonEventService& marathon = MarathonEventService::Instance();
    const int step = marathon.CurrentStep();
    RewardIcon->SetReward(marathon.GetStepReward(step), step);
    Bar->Set(marathon.GetStepTarget(step), marathon.GetStepTarget(step));
}
