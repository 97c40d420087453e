#pragma once

#include "backend/channel/Command.h"

/// The commands of one request, in the order in which they are sent and told their outcome.
class CommandGroup {
public:
    explicit CommandGroup(CommandList commands) : Commands(std::move(commands)) {}

    CommandList Commands;
    int TimeoutInSeconds = 0;
    /// The send queue's deadline, on the clock of `Time::Real`.
    double TimeoutTime = 0;

    /// Call it when the request is sent: the deadline counts from then.
    void CalculateTimeout();
    void FailCommands(ReplyReason reason) const;
};
