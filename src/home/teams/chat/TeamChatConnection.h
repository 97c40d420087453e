#pragma once

#include "backend/socket/TessarSocketService.h"

/// Keeps the chat connected between `Start` and `Stop`. Each attempt gets a token if there is no unused one, loads the
/// team, opens the socket and asks for the chat's status. The third failure in a row switches the social page to its
/// no-connection view.
class TeamChatConnection {
public:
    static constexpr int MaxReconnectAttempts = 3;

    Callback<> OnAttemptStarted;
    Callback<> OnTeamData;  // `SocialService::TeamData` is as fresh as can be
    Callback<const TessarSocketService::ChatStatus&> OnChatStatus;
    Callback<const std::string&> OnChatAction;

    void Start();
    void Stop();

private:
    void StartAttempt(bool needsToken);
    void LoadTeam();
    void Connect();
    void OnConnect();
    void TryReconnect(const char* logLine);
    void EndAttempt();
    /// Wraps a callback so that it does nothing once the current attempt has ended.
    template <class F> auto DuringAttempt(F callback);

    int _reconnectAttempts = 0;
    std::optional<double> _readyTime;  // of the current attempt, on the `Time::Real` clock
    std::shared_ptr<int> _attempt;     // only its lifetime matters
    std::vector<Subscription> _subscriptions;
};
