#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"

/// One of nine hidden rewards, once a day.
class DailyBonusService final : public ApplicationScoped<DailyBonusService> {
public:
    bool IsLevelAvailable() const {
        NOT_BUILT_YET("daily bonus");
        return false;
    }
    bool IsDailyBonusAvailable() const { return false; }
    void InformDailyBonusAvailability(bool isAvailable) {}
    /// Reports a claim that the server doesn't know yet.
    void TryAddDailyClaimCommand(CommandList& commands) {}
};
