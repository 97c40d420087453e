#pragma once

#include "app/scopes/ServiceScope.h"
#include "backend/channel/CommandGroup.h"

/// The way to the backend for every feature. It holds commands back until the player has a user id, and logs in to get
/// one.
class TessarBackendService final : public ApplicationScoped<TessarBackendService> {
public:
    static constexpr double LoginRequestInterval = 60;  // seconds of game time
    /// After that many in a row, full syncs are this far apart.
    static constexpr int MaxFullSyncsInARow = 3;
    static constexpr double FullSyncInterval = 60;  // seconds of game time

    /// The last ping failed, so the next full sync carries one.
    bool IsPingNeeded = false;
    /// The login restored an account; its A/B tests are fetched after each full sync.
    bool ShouldFetchAbTestsOnSync = false;
    bool IsForcedRefreshForCL = false;

    /// The commands of one call travel in one request. Without a network they fail inside the call.
    void Send(std::shared_ptr<Command> command) { Send(CommandList{std::move(command)}); }
    void Send(CommandList commands) { Send(CommandGroup(std::move(commands))); }
    void Send(CommandGroup group);

    void Ping();
    /// Ends the group that was answered "out of sync" and all queued ones, and sends the full sync. Groups that wait
    /// for a login stay. If the server stays out of sync after several full syncs, only the group is ended: each full
    /// sync reopens the home scene, and the player would never leave the loading screen.
    void RequestFullSync(const CommandGroup& refused);
    void OnRequestAccepted(const CommandGroup& group);

    void ClearActiveLoginCommand() { _isLoginInFlight = false; }
    /// Gives up the user that the backend refused, reopens the home scene and logs in again. Also ends what was sent
    /// before the login.
    void SignOut(const CommandGroup& refused);

    /// True when every command that was sent has ended.
    bool IsIdle() const;

private:
    bool IsAnyGroupWaiting() const { return !_heldBackCommandGroups.empty() || !_waitingCommandGroups.empty(); }
    void StartWaitAndSend();
    void StopWaitAndSend();
    void EndActiveCommands(const CommandGroup& refused, ReplyReason reason);
    Routine WaitAndSend();
    void CheckAndSendLoginMessage();

    std::vector<CommandGroup> _waitingCommandGroups;   // for the login
    std::vector<CommandGroup> _heldBackCommandGroups;  // sent by commands that were ended; they go first
    std::shared_ptr<Task> _waitAndSendTask;
    double _nextLoginTryTime = 0;
    double _nextFullSyncTime = 0;  // matters after `MaxFullSyncsInARow`
    int _fullSyncsInARow = 0;      // since the server has accepted any other request
    bool _isLoginInFlight = false;
    bool _isHoldingBack = false;  // while the commands that were ended are told
};
