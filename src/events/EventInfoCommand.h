#pragma once

#include "app/NotBuiltYet.h"
#include "backend/channel/Command.h"

/// Asks for the list of live events.
class EventInfoCommand final : public Command {
public:
    EventInfoCommand() { NOT_BUILT_YET("live events"); }
};
