#pragma once

#include "app/NotBuiltYet.h"
#include "backend/channel/Command.h"

/// Commands of the duck race.
class DuckRaceCommandHelper {
public:
    static void TryAddSetStateCommand(CommandList& commands) { NOT_BUILT_YET("live event"); }
};
