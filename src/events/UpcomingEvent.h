#pragma once

#include <cstdint>

#include "app/NotBuiltYet.h"

/// A stored event that has not started yet.
struct UpcomingEvent {
    NOT_BUILT_YET("the records of the live events, which replace this");
    int64_t StartTime = 0;  // seconds of the game's clock
};
