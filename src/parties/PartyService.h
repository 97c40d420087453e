#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"

/// The party modes and which of them are open.
class PartyService final : public ApplicationScoped<PartyService> {
public:
    /// From the level on at which the home scene's party button unlocks.
    static bool IsPartyModeAvailable();
    /// From a certain level on.
    static bool CanRequestPartyInfo() {
        NOT_BUILT_YET("parties");
        return false;
    }
    CommandList GetPartyInfoCommands() { return {}; }
    void ClearSelection() {}
    void PreparePartyLists() {}
    void OnMainSceneInitialize();
};
