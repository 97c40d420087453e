#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Sends the waiting requests to the backend, one at a time.
class BackendService final : public Component, public ApplicationScoped<BackendService> {
public:
    static void Describe(Description<BackendService>&) { NOT_BUILT_YET("backend channel"); }
    void OnCreate() override { RegisterSelf(); }
};
