#pragma once

#include "app/NotBuiltYet.h"

/// Makes the star tasks fit the player's level where they don't.
class StarTaskMigrateUtil {
public:
    static void TryMigrate() { NOT_BUILT_YET("star tasks"); }
};
