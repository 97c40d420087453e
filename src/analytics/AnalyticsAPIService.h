/*
 * Offers the calls of an analytics client without effects: `Ready` stays false, and starting,
 * stopping and setting the user do nothing.
 */
#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Starts the analytics client of the maker.
class AnalyticsAPIService final : public ApplicationScoped<AnalyticsAPIService> {
public:
    void Init() { NOT_BUILT_YET("analytics client"); }
    bool Ready() const { return false; }
    void Start() {}
    void Stop() {}
    void SetApplicationUserId(int userId) {}
};
