#include "home/teams/chat/TeamChatConnection.h"

#include "app/log/LogManager.h"
#include "backend/socket/SocketService.h"
#include "data/user/UserService.h"
#include "home/teams/SocialService.h"
#include "protocol/core/socket/chatActionNotification.pb.h"

static constexpr double SteadyLineDuration = 10;  // seconds

template <class F> auto TeamChatConnection::DuringAttempt(F callback) {
    return [attempt = std::weak_ptr(_attempt), callback](auto&&... args) {
        if (!attempt.expired()) callback(args...);
    };
}

void TeamChatConnection::Start() {
    _reconnectAttempts = 0;
    StartAttempt(!SocketService::Instance().AuthenticationDataExist());
}

void TeamChatConnection::Stop() {
    if (!_attempt) return;
    EndAttempt();
    if (SocketService* const socket = SocketService::Find()) socket->Reset();  // also ends a connection in progress
}

void TeamChatConnection::EndAttempt() {
    _attempt = nullptr;
    _subscriptions.clear();
}

void TeamChatConnection::StartAttempt(bool needsToken) {
    EndAttempt();
    _attempt = std::make_shared<int>();
    _readyTime.reset();
    OnAttemptStarted();
    if (!needsToken) return LoadTeam();
    SocialService::Instance().GetSocialInfo(DuringAttempt([this](int status, int64_t teamId) {
        if (teamId == 0)
            SocialService::Instance().UpdateSocialPageView(status == SocialService::ResultSuccess);
        else
            LoadTeam();
    }));
}

/// The team comes first because the history leaves out life requests of players who are not among its members. Only the
/// last attempt does without it.
void TeamChatConnection::LoadTeam() {
    const auto onTeamInfo = DuringAttempt([this](int, const Messages::TeamData*) {
        OnTeamData();
        const bool isLastAttempt = _reconnectAttempts + 1 >= MaxReconnectAttempts;
        if (SocialService::Instance().TeamData() || isLastAttempt) return Connect();
        TryReconnect("Team info was not received! Reconnecting...");
    });
    SocialService::Instance().GetTeamInfo(UserService::Instance().TeamId(), onTeamInfo);
}

void TeamChatConnection::Connect() {
    SocketService& socket = SocketService::Instance();
    if (!socket.AuthenticationDataExist()) return TryReconnect("Team socket has no token! Reconnecting...");
    const auto listen = [this](auto& event, auto handler) { _subscriptions.push_back(event.Subscribe(handler)); };
    listen(socket.OnTeamConnect, [this] { OnConnect(); });
    listen(socket.OnConnectionTimeout, [this] { TryReconnect("Team socket connection timed out! Reconnecting..."); });
    listen(socket.OnConnectionError, [this] { TryReconnect("Team socket connection error! Reconnecting..."); });
    // The root's event covers a line that drops before the team's namespace has connected.
    for (Event<>* const disconnect : {&socket.OnTeamDisconnect, &socket.OnDisconnect})
        listen(*disconnect, [this] { TryReconnect("Team socket had an unexpected disconnection! Reconnecting..."); });
    listen(TessarSocketService::Instance().OnChatActionNotificationReceive,
           [this](const auto& notification) { OnChatAction(notification.action()); });
    socket.Connect();
}

void TeamChatConnection::OnConnect() {
    TessarSocketService::Instance().RequestChatStatus(
        DuringAttempt([this](const TessarSocketService::ChatStatus& status) {
            _readyTime = Time::Real();
            OnChatStatus(status);
        }),
        DuringAttempt([this] { TryReconnect("Team chat status was not received! Reconnecting..."); }));
}

void TeamChatConnection::TryReconnect(const char* logLine) {
    LogManager::LogWarning(LogTag::Socket, logLine);
    // A line that drops soon is a failure too, or a player's two devices would throw each other out endlessly.
    if (_readyTime && Time::Real() - *_readyTime > SteadyLineDuration) _reconnectAttempts = 0;
    if (++_reconnectAttempts >= MaxReconnectAttempts)
        SocialService::Instance().UpdateSocialPageView(false);
    else
        StartAttempt(true);
}
