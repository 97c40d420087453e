#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Finds words that don't belong into names and chats.
class BadWordFilterService final : public ApplicationScoped<BadWordFilterService> {
public:
    void Initialize(const std::string& language) { NOT_BUILT_YET("bad-word filter"); }
};
