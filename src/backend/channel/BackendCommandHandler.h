#pragma once

#include "backend/channel/CommandGroup.h"

struct HttpResponse;

/// Sends one command group as one HTTP request, and ends each of its commands.
class BackendCommandHandler : public std::enable_shared_from_this<BackendCommandHandler> {
public:
    BackendCommandHandler(int requestNo, CommandGroup commandGroup)
        : _requestNo(requestNo), _commandGroup(std::move(commandGroup)) {}

    const CommandGroup& Group() const { return _commandGroup; }

    void SendRequest();
    /// After either of these the response is ignored.
    void FailCommands(ReplyReason reason);
    void CancelCallbacks() { _cancelled = true; }

private:
    std::string SerializeCommands();
    std::string GetCommandNames() const;
    void OnRequestFinished(const HttpResponse& response);
    void ProcessHTTPResponse(const std::string& body);
    /// Returns true if the response answers any of the commands, usably or not.
    bool UpdateCommandsWithReplies(const Messages::Response& response);
    void StoreSyncId(int syncId) const;
    void EndCommands() const;
    void FullSyncNeeded(const Messages::Response& response);
    void AuthenticationFailure();

    const int _requestNo;
    const CommandGroup _commandGroup;
    int _userId = 0;
    bool _cancelled = false;
};
