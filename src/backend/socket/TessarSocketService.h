#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "backend/socket/SocketCommand.h"

/// What the team features use of the socket channel: its requests, and the server's notifications as events.
class TessarSocketService final : public ApplicationScoped<TessarSocketService> {
public:
    Event<const SocketMessages::ChatActionNotification&> OnChatActionNotificationReceive;
    Event<const SocketMessages::HelpLifeRequestNotification&> OnHelpLifeRequestNotificationReceive;

    NOT_BUILT_YET("the five requests of chat, lives and inbox");

    void ResolveServerNotification(SocketMessages::MessageTypes messageType, const std::string& data);
};
