#pragma once

#include <cstdint>

#include "app/NotBuiltYet.h"

/// One running or upcoming party.
struct Party {
    NOT_BUILT_YET("the records of the four kinds of party, which replace this");
    int64_t StartTime = 0, FinishTime = 0;  // seconds of the game's clock
    int State = 0;
    int GetCurrentEntryCost() const { return -1; }
};
