#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/core/Routine.h"

/// Calls the seven event services in their fixed order. One that throws does not stop the others.
class LiveEvents final : public ApplicationScoped<LiveEvents> {
public:
    /// The number of open commands.
    using RecordRequest = std::shared_ptr<const size_t>;

    /// Once, at start. From then on each service's `OnUserChanged` is called when another player's save is opened.
    void Initialize();
    void OnMainSceneInitialize();
    /// After a full sync: asks for what another device has won or claimed, so that it isn't paid again. Call it while
    /// the reply is applied, since commands that wait in the queue may replace it by what this device knows.
    static RecordRequest RequestRecords();
    /// Waits at most five seconds for the answers.
    static Routine WaitForRecords(RecordRequest request);

private:
    Subscription _userChanged;
};
