#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "parties/Party.h"

/// The reflex parties.
class ReflexPartyService final : public ApplicationScoped<ReflexPartyService> {
public:
    NOT_BUILT_YET("the reflex party");
    std::vector<std::shared_ptr<Party>> ReflexPartyList() const { return {}; }
    std::vector<std::shared_ptr<Party>> UpcomingReflexPartyList() const { return {}; }
};
