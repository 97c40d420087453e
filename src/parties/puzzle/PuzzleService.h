#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "parties/Party.h"

/// The puzzle parties.
class PuzzleService final : public ApplicationScoped<PuzzleService> {
public:
    NOT_BUILT_YET("the puzzle party");
    std::vector<std::shared_ptr<Party>> PuzzlePartyList() const { return {}; }
    std::vector<std::shared_ptr<Party>> UpcomingPuzzlePartyList() const { return {}; }
};
