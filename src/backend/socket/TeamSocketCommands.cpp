// The requests of `TessarSocketService`.

#include "app/log/LogManager.h"
#include "backend/socket/TessarSocketService.h"
#include "protocol/core/socket/consumeInboxResponse.pb.h"
#include "protocol/core/socket/getChatStatusResponse.pb.h"
#include "protocol/core/socket/helpLifeRequestRequest.pb.h"
#include "protocol/core/socket/helpLifeRequestResponse.pb.h"
#include "protocol/core/socket/sendChatMessageRequest.pb.h"
#include "protocol/core/socket/sendChatMessageResponse.pb.h"
#include "protocol/core/socket/sendLifeRequestResponse.pb.h"

using namespace SocketMessages;

namespace {

template <class Request, class Reply> class TeamSocketCommand final : public SocketCommandOf<Request, Reply> {
public:
    struct Steps {
        const char* name = "";  // for the log
        std::function<void(Request&)> fill;
        std::function<void(const Reply&)> apply;
        std::function<void(int resultCode)> fail;
        int64_t timeToLive = 5;  // seconds
    };

    static void Start(Steps steps) { std::make_shared<TeamSocketCommand>(std::move(steps))->Send(); }
    explicit TeamSocketCommand(Steps steps) : _steps(std::move(steps)) {}

private:
    int64_t TTL() const override { return _steps.timeToLive; }
    void Fill(Request& request) const override {
        if (_steps.fill) _steps.fill(request);
    }
    void Apply(const Reply& reply) override { _steps.apply(reply); }
    void ResolveGenericError(int resultCode) override {
        SocketCommand::ResolveGenericError(resultCode);
        LogManager::LogError(LogTag::Socket,
                             Format("Generic error occured during {0} with code: {1}", _steps.name, resultCode));
        if (_steps.fail) _steps.fail(resultCode);
    }

    const Steps _steps;
};

using SendChatMessageCommand = TeamSocketCommand<SendChatMessageRequest, SendChatMessageResponse>;
using GetChatStatusCommand = TeamSocketCommand<GetChatStatusRequest, GetChatStatusResponse>;
using SendLifeRequestCommand = TeamSocketCommand<SendLifeRequestRequest, SendLifeRequestResponse>;
using HelpLifeRequestCommand = TeamSocketCommand<HelpLifeRequestRequest, HelpLifeRequestResponse>;
using ConsumeInboxCommand = TeamSocketCommand<ConsumeInboxRequest, ConsumeInboxResponse>;

void Log(const std::string& line) { LogManager::LogInfo(LogTag::Socket, line); }

/// Seconds, for requests whose reply still counts when it is late. A dead line is noticed before that.
constexpr int64_t LongTimeToLive = 60;

}  // namespace

void TessarSocketService::RequestSendChatMessage(std::string message, std::function<void(int)> onResponse) {
    const auto apply = [=](const SendChatMessageResponse& reply) {
        onResponse(reply.status());
        Log(Format("SendChatMessageResponse arrived with status: {0}", reply.status()));
    };
    SendChatMessageCommand::Start({.name = "SendChatMessage",
                                   .fill = [=](auto& request) { request.set_chat(message); },
                                   .apply = apply,
                                   .fail = onResponse,
                                   .timeToLive = LongTimeToLive});
}

void TessarSocketService::RequestChatStatus(std::function<void(const ChatStatus&)> onSuccess,
                                            std::function<void()> onFailure) {
    const auto apply = [=](const GetChatStatusResponse& reply) {
        onSuccess({.history = {reply.chat().begin(), reply.chat().end()},
                   .online = reply.online(),
                   .nextLifeRequestTime = reply.nextliferequesttime()});
        Log("GetChatStatusResponse arrived.");
    };
    GetChatStatusCommand::Start({.name = "GetChatStatus", .apply = apply, .fail = [=](int) { onFailure(); }});
}

void TessarSocketService::SendLifeRequest(std::function<void(const std::string&, int64_t)> onSuccess,
                                          std::function<void(int, int64_t)> onFailure) {
    const auto apply = [=](const SendLifeRequestResponse& reply) {
        if (reply.status() == 0)
            onSuccess(reply.chatobject(), reply.nextliferequesttime());
        else
            onFailure(reply.status(), reply.nextliferequesttime());
        Log("SendLifeRequestResponse arrived.");
    };
    SendLifeRequestCommand::Start(
        {.name = "SendLifeRequest", .apply = apply, .fail = [=](int code) { onFailure(code, 0); }});
}

void TessarSocketService::HelpLifeRequest(int64_t targetUserId,
                                          std::function<void(int, const std::string&)> onResponse) {
    const auto apply = [=](const HelpLifeRequestResponse& reply) {
        onResponse(reply.status(), reply.chataction());
        Log("HelpLifeRequestResponse arrived.");
    };
    HelpLifeRequestCommand::Start({.name = "HelpLifeRequest",
                                   .fill = [=](auto& request) { request.set_targetuserid(targetUserId); },
                                   .apply = apply,
                                   .fail = [=](int code) { onResponse(code, ""); },
                                   .timeToLive = LongTimeToLive});
}

void TessarSocketService::ConsumeInbox(std::function<void(int, const std::vector<InboxItem>&)> onResponse) {
    const auto apply = [=](const ConsumeInboxResponse& reply) {
        onResponse(0, {reply.items().begin(), reply.items().end()});
        Log("ConsumeInboxResponse arrived.");
    };
    // The request empties the inbox on the server, so a reply that is given up is lost.
    ConsumeInboxCommand::Start({.name = "ConsumeInboxRequest", .apply = apply, .timeToLive = LongTimeToLive});
}
