#pragma once

#include "app/NotBuiltYet.h"

/// Asks players now and then to rate the game.
class ReviewUtils {
public:
    /// After that level was won.
    static bool ShouldShowRateUsDialog(int levelNo) {
        NOT_BUILT_YET("review prompt");
        return false;
    }
};
