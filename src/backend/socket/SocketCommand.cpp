#include "backend/socket/SocketCommand.h"

#include "analytics/SocialAnalyticsService.h"
#include "app/log/Attempt.h"
#include "app/time/TimeService.h"
#include "app/time/TimerService.h"
#include "backend/socket/SocketService.h"
#include "protocol/MessageCodec.h"
#include "protocol/MessageText.h"
#include "protocol/core/socket/genericMessage.pb.h"

void SocketCommand::Send() {
    SocketService& socket = SocketService::Instance();
    const std::unique_ptr<google::protobuf::Message> request(Protocol::PayloadOf(GetRequestType())->New());
    FillMessage(*request);
    _id = socket.NextMessageId();

    SocketMessages::GenericMessage message;
    message.set_id(_id);
    message.set_type(GetRequestType());
    message.set_data(Protocol::Encode(*request));
    TimerService::Instance().RegisterAction(TimeoutId(), TimeService::Instance().CurrentTimeInSeconds() + TTL(),
                                            [self = shared_from_this()] { self->Timeout(); });
    socket.SendClientRequest(shared_from_this(), Protocol::Encode(message));
}

void SocketCommand::ResolveResponse(const SocketMessages::GenericMessage& message) {
    TimerService::Instance().DeregisterAction(TimeoutId());
    if (message.type() != Protocol::ReplyTypeOf(GetRequestType())) return ResolveGenericError(WrongReplyCode);
    if (message.resultcode() != 0) return ResolveGenericError(message.resultcode());

    const std::string name = Protocol::LogName(message.type());
    const std::unique_ptr<google::protobuf::Message> reply(Protocol::PayloadOf(message.type())->New());
    if (!Protocol::DecodeInto(*reply, message.data())) {
        LogManager::LogError(LogTag::Socket, Format("Reply couldn't be read: {0} Id:{1}", name, _id));
        return ResolveGenericError(WrongReplyCode);
    }
    if (!Attempt(LogTag::Socket, "Applying " + name, [&] { ApplyMessage(*reply); }))
        ResolveGenericError(WrongReplyCode);
}

void SocketCommand::ResolveGenericError(int resultCode) {
    SocialAnalyticsService::Instance().SendSocketCommandErrorData(resultCode, float(TTL()));
}

void SocketCommand::Timeout() {
    SocketService::Instance().RemoveFromAwaiting(*this);
    ResolveGenericError(TimeoutCode);
}
