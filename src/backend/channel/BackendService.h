#pragma once

#include <deque>

#include "app/scopes/ServiceScope.h"
#include "backend/channel/CommandGroup.h"

class BackendCommandHandler;

/// The send queue: one request is in flight, the others wait in order. Features send through `TessarBackendService`.
class BackendService final : public Component, public ApplicationScoped<BackendService> {
public:
    using ReplyReason = ::ReplyReason;
    static constexpr const char* CommandApi = "app/command";
    static constexpr const char* LongCommandApi = "app/lcommand";
    static constexpr int CommandTimeoutLimitInSeconds = 11;
    static constexpr int ConnectTimeoutInSeconds = 5;

    static void Describe(Description<BackendService>&) {}

    /// Ends in "/".
    static std::string BaseUri();
    static const char* GetCommandApi(int timeout) {
        return timeout <= CommandTimeoutLimitInSeconds ? CommandApi : LongCommandApi;
    }

    /// Sends at once if no request is in flight, even ahead of groups that are queued.
    void AddToSendQueue(CommandGroup group);
    void ReplyReceived(const BackendCommandHandler& handler);
    void ReplyCancelled(BackendCommandHandler& handler);
    /// Drops the request in flight and the queue. Their commands fail with `Cancelled` inside the call.
    void ClearSendQueue();
    bool IsIdle() const { return !_currentRequestHandler && _commandGroups.empty(); }

    void OnCreate() override { RegisterSelf(); }
    void Update() override;
    void Destroy() override { _currentRequestHandler = nullptr; }

private:
    void PerformSend(CommandGroup group);

    int _requestNo = 0;
    std::deque<CommandGroup> _commandGroups;
    std::shared_ptr<BackendCommandHandler> _currentRequestHandler;
};
