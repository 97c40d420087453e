#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// The star tasks of all episodes.
class StarTaskDataService final : public ApplicationScoped<StarTaskDataService> {
public:
    void Initialize() { NOT_BUILT_YET("star tasks"); }
};
