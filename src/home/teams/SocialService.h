#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// The player's team and its server.
class SocialService final : public ApplicationScoped<SocialService> {
public:
    void Initialize() { NOT_BUILT_YET("teams"); }
    bool DoesSocialFeaturesAvailable() const { return false; }
};
