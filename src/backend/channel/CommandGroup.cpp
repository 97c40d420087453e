/*
 * Derives a group's time limits from its slowest command, and fails its commands together.
 */
#include "backend/channel/CommandGroup.h"

// The HTTP client normally reports its own time-out first.
static constexpr double DeadlineMarginInSeconds = 3;

void CommandGroup::CalculateTimeout() {
    TimeoutInSeconds = 0;
    for (const auto& command : Commands) TimeoutInSeconds = std::max(TimeoutInSeconds, command->TimeoutInSeconds());
    // Commands with limits of 10 and 20 seconds give a deadline 23 seconds from now.
    TimeoutTime = Time::Real() + TimeoutInSeconds + DeadlineMarginInSeconds;
}

void CommandGroup::FailCommands(ReplyReason reason) const {
    for (const auto& command : Commands) command->Fail(reason);
}
