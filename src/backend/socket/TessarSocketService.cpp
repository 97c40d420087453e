#include "backend/socket/TessarSocketService.h"

#include "app/log/LogManager.h"
#include "protocol/MessageCodec.h"
#include "protocol/MessageText.h"
#include "protocol/core/socket/chatActionNotification.pb.h"
#include "protocol/core/socket/helpLifeRequestNotification.pb.h"
#include "protocol/core/socket/messageTypes.pb.h"

void TessarSocketService::ResolveServerNotification(SocketMessages::MessageTypes messageType, const std::string& data) {
    using namespace SocketMessages;
    const std::string name = Protocol::LogName(messageType);
    switch (messageType) {
        case HELP_LIFE_REQUEST_NOTIFICATION:
            if (const auto help = Protocol::Decode<HelpLifeRequestNotification>(data)) {
                LogManager::LogInfo(LogTag::Socket, "Life request help notification arrived! " + help->chataction());
                return OnHelpLifeRequestNotificationReceive.Raise(*help);
            }
            break;
        case CHAT_ACTION_NOTIFICATION:
            if (const auto chat = Protocol::Decode<ChatActionNotification>(data)) {
                LogManager::LogInfo(LogTag::Socket, "Chat action arrived! " + chat->action());
                return OnChatActionNotificationReceive.Raise(*chat);
            }
            break;
        default: return LogManager::LogError(LogTag::Socket, "Unknown notification type arrived. Type: " + name);
    }
    LogManager::LogError(LogTag::Socket, "Notification couldn't be read: " + name);
}
