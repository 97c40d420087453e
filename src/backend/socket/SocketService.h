#pragma once

#include <map>

#include "app/scopes/ServiceScope.h"
#include "engine/util/Json.h"

class SocketCommand;
class SocketIoClient;

/// The Socket.IO connection for teams, and the commands that wait for a reply on it. It never reconnects by itself, and
/// each connection needs fresh authentication data.
class SocketService final : public ApplicationScoped<SocketService> {
public:
    static constexpr int SocketConnectionTimeoutInSeconds = 10;

    SocketService();
    ~SocketService() override;

    Event<> OnConnect, OnDisconnect, OnConnectionTimeout, OnConnectionError;
    /// Requests can be sent between these two.
    Event<> OnTeamConnect, OnTeamDisconnect;

    /// Closes the current connection and prepares the next. `authData` is an object of "team_id" and "token".
    void SetAuthenticationData(Json authData);
    bool AuthenticationDataExist() const { return !_authData.IsNull(); }
    void ClearAuthenticationData();

    /// Does nothing while connected, or before `SetAuthenticationData`.
    void Connect();
    void Disconnect();
    /// Forgets the connection. Its line stays open until the server has answered the open requests, because a life in
    /// an answer exists only there. The next `Connect` closes it in any case. Raises `OnDisconnect` also while
    /// connecting.
    void Reset();

    // For `SocketCommand`.
    int NextMessageId() { return ++_messageIdCounter; }
    /// Without a connection nothing is sent, and the command times out.
    void SendClientRequest(std::shared_ptr<SocketCommand> command, std::string requestBody);
    void RemoveFromAwaiting(const SocketCommand& command);

    void Destroy() override;

private:
    void RegisterEvents();
    void CloseAnsweredLine();
    void OnSocketConnect(const Json& response);
    void OnSocketDisconnect();
    void OnSocketConnectTimeout();
    void OnSocketError(const Json& error);
    void OnServerResponse(const std::string& bytes);
    void OnServerNotification(const std::string& bytes);

    bool _connecting = false, _connected = false;
    std::unique_ptr<SocketIoClient> _socketManager;
    std::unique_ptr<SocketIoClient> _formerLine;  // delivers replies and nothing else
    Json _authData;
    int _messageIdCounter = 0;
    std::map<int, std::shared_ptr<SocketCommand>> _awaitingCommands;
    Subscription _userChanged;
};
