#pragma once

#include "app/scopes/ServiceScope.h"

/// Calls the seven event services in their fixed order. One that throws does not stop the others.
class LiveEvents final : public ApplicationScoped<LiveEvents> {
public:
    /// Once, at start. From then on each service's `OnUserChanged` is called when another player's save is opened.
    void Initialize();
    void OnMainSceneInitialize();

private:
    Subscription _userChanged;
};
