#pragma once

#include "app/scopes/ServiceScope.h"
#include "backend/socket/SocketCommand.h"

/// What the team features use of the socket channel: its requests, and the server's notifications as events.
///
/// A request fails on a time-out, an unusable reply or a result code; its status is then that code, which is never 0.
/// Times are Unix milliseconds, and chat actions are JSON for `Protocol::ParseChatAction`.
class TessarSocketService final : public ApplicationScoped<TessarSocketService> {
public:
    struct ChatStatus {
        std::vector<std::string> history;  // newest first
        int online = 0;
        int64_t nextLifeRequestTime = 0;
    };

    Event<const SocketMessages::ChatActionNotification&> OnChatActionNotificationReceive;
    Event<const SocketMessages::HelpLifeRequestNotification&> OnHelpLifeRequestNotificationReceive;

    void RequestSendChatMessage(std::string message, std::function<void(int status)> onResponse);
    void RequestChatStatus(std::function<void(const ChatStatus&)> onSuccess, std::function<void()> onFailure);
    /// The next time is 0 if the request failed without an answer.
    void SendLifeRequest(std::function<void(const std::string& chatAction, int64_t nextTime)> onSuccess,
                         std::function<void(int status, int64_t nextTime)> onFailure);
    void HelpLifeRequest(int64_t targetUserId,
                         std::function<void(int status, const std::string& chatAction)> onResponse);
    /// A failure calls nothing; the items are asked for again at the next connection.
    void ConsumeInbox(std::function<void(int status, const std::vector<SocketMessages::InboxItem>&)> onResponse);

    void ResolveServerNotification(SocketMessages::MessageTypes messageType, const std::string& data);
};
