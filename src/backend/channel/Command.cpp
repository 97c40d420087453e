/*
 * Takes a command from its request to its outcome. Construction records the user, focus and scope
 * it depends on, and `CheckBounds` compares them again when the response is there. `PopulateReply`
 * only decodes and keeps the answer; `OnSuccess` applies it later, with `_hasReply` telling
 * whether there is a usable one. Both outcomes finish in `End`.
 */
#include "backend/channel/Command.h"

#include "app/log/Attempt.h"
#include "app/platform/Constants.h"
#include "app/scene/FocusService.h"
#include "backend/channel/ReplyReason.h"
#include "data/user/UserService.h"
#include "protocol/MessageCodec.h"
#include "protocol/MessageText.h"
#include "protocol/core/genericMessage.pb.h"

// Reasons not listed count as errors: `HttpError` logs a warning, `HttpTimeout` an error.
static LogLevel LogLevelOf(ReplyReason reason) {
    switch (reason) {
        case ReplyReason::NoConnection:
        case ReplyReason::InternalTimeout:
        case ReplyReason::HttpError:
        case ReplyReason::Cancelled:
        case ReplyReason::BoundError:
        case ReplyReason::FullSyncRequired: return LogLevel::Warning;
        default: return LogLevel::Error;
    }
}

Command::Command(Bounds bounds)
    : _bounds(bounds),
      _boundUserId(bounds.userId ? UserService::Instance().UserId() : 0),
      _boundFocusCounter(bounds.focusCounter ? FocusService::Instance().FocusCounter : 0),
      _boundScopeId(ScopeManager::GetScopeId(bounds.scope)) {}

Messages::GenericMessage Command::CreateBackendGenericMessage() {
    // A command may be sent again. Without the reset, a second sending that gets no answer would
    // pass as answered, although its reply has already been moved out.
    _hasReply = false;
    const std::unique_ptr<google::protobuf::Message> request(Protocol::PayloadOf(MessageType())->New());
    FillMessage(*request);

    Messages::GenericMessage message;
    message.set_id(Id);
    message.set_type(MessageType());
    message.set_version(Constants::GameVersion().ToText());
    message.set_data(Protocol::Encode(*request));
    return message;
}

void Command::PopulateReply(const Messages::GenericMessage& answer) {
    const google::protobuf::Message* const empty = Protocol::PayloadOf(ReplyType());
    // A reply type without a message leaves `_reply` null, yet still counts as a reply below. An
    // unreadable or incomplete answer returns early, so `OnSuccess` fails the command.
    _reply.reset(empty ? empty->New() : nullptr);
    const std::string name = Protocol::LogName(MessageType());
    if (_reply && !Protocol::DecodeInto(*_reply, answer.data()))
        return LogManager::LogError(LogTag::Backend, Format("Reply couldn't be read: {0} Id:{1}", name, Id));
    if (_reply && !IsMessageComplete(*_reply))
        return LogManager::LogError(LogTag::Backend,
                                    Format("Reply is incomplete: {0} Id:{1} {2}", name, Id, Protocol::ToText(*_reply)));
    _hasReply = true;
}

bool Command::CheckBounds() const {
    const auto refuse = [](const std::string& reason) {
        LogManager::LogWarning(LogTag::Backend, "Bound check failed, " + reason);
        return false;
    };
    if (_bounds.userId && _boundUserId != UserService::Instance().UserId())
        return refuse(Format("user changed. Expected user ID: {0} - Current user ID: {1}", _boundUserId,
                             UserService::Instance().UserId()));
    if (_bounds.focusCounter && _boundFocusCounter != FocusService::Instance().FocusCounter)
        return refuse(Format("focus counter changed. Expected focus counter: {0} - Current focus counter: {1}",
                             _boundFocusCounter, FocusService::Instance().FocusCounter));
    // Checked even if no scope was asked for, so the id for `None` must equal the `ScopeIdNone` of
    // a default-constructed command. A scope that is missing now is refused even if it was also
    // missing at construction.
    const int scopeId = ScopeManager::GetScopeId(_bounds.scope);
    if (scopeId == ScopeManager::ScopeIdNotExist || scopeId != _boundScopeId)
        return refuse(Format("scope changed. Target scope: {0} - Expected scope ID: {1} - Current scope ID: {2}",
                             EnumName(_bounds.scope), _boundScopeId, scopeId));
    return true;
}

void Command::OnSuccess() {
    const std::string name = Protocol::LogName(MessageType());
    if (!_hasReply) {
        LogManager::LogInfo(LogTag::Backend, Format("Command has no reply: {0} Id:{1}", name, Id));
        return Fail(ReplyReason::UnsuccessfulReplyError);
    }
    LogManager::LogInfo(LogTag::Backend, Format("Command succeeded: {0} Id:{1}", name, Id));
    const std::shared_ptr<google::protobuf::Message> reply = std::move(_reply);
    // `Fail` calls `End` itself, so returning here keeps `OnEnded` to one call. `OnFailure` may
    // therefore run after `ApplyMessage` has done part of its work.
    if (!Attempt(LogTag::Backend, "Applying the reply to " + name, [&] { ApplyMessage(reply.get()); }))
        return Fail(ReplyReason::UnsuccessfulReplyError);
    End();
}

void Command::Fail(ReplyReason reason) {
    const std::string name = Protocol::LogName(MessageType());
    LogManager::Log(LogLevelOf(reason), LogTag::Backend,
                    Format("Command failed: {0}, Id:{1}, Reason: {2}", name, Id, EnumName(reason)));
    // An exception from `OnFailure` is caught, so that `End` still runs and the rest of the group
    // still gets its turn.
    Attempt(LogTag::Backend, "Handling the failure of " + name, [this] { OnFailure(); });
    End();
}

void Command::End() {
    if (OnEnded) Attempt(LogTag::Backend, "The end callback of a command", OnEnded);
}
