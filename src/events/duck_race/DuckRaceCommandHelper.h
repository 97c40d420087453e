#pragma once

#include "backend/channel/Command.h"

/// Sends the race's three commands; their answers go to `DuckRaceEventService`.
class DuckRaceCommandHelper {
public:
    /// Asks for the player's try in the current race.
    static void GetCurrentEventMeta();
    /// Sends a pending join unless it is on its way. A failed one is repeated while the home scene is open.
    static void TrySendJoinCommand();
    /// These do nothing while the server is up to date.
    static void TryAddSetStateCommand(CommandList& commands);
    static void TrySyncSetStateCommand();
};
