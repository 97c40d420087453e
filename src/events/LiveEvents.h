#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/core/Routine.h"

/// Calls the seven event services in their fixed order. One that throws does not stop the others.
class LiveEvents final : public ApplicationScoped<LiveEvents> {
public:
    /// Once, at start. From then on each service's `OnUserChanged` is called when another player's save is opened.
    void Initialize();
    void OnMainSceneInitialize();
    /// After a full sync: takes over what another device has won or claimed, so that it isn't paid again. Waits at most
    /// five seconds for the backend.
    static Routine RefreshRecords();

private:
    Subscription _userChanged;
};
