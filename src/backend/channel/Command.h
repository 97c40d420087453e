#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/scopes/ServiceScope.h"
#include "protocol/MessageCatalogue.h"

namespace Messages = Tessar::Protobuf::Messages;

enum class ReplyReason;

/// A request to the backend and what is done with its reply. Derive from `CommandOf`, below.
///
/// Each sending ends exactly once, in `OnSuccess` or in `Fail`, unless the command has cancelled itself. A command may
/// be sent again after it has ended.
class Command : public std::enable_shared_from_this<Command> {
public:
    /// The statuses that callbacks get, unless the backend has sent one of its own.
    static constexpr int ResultSuccess = 0, ResultConnectionFailure = -1;

    /// What must not change between construction and reply. If it does, the command fails with `BoundError`.
    struct Bounds {
        bool userId = false;
        bool focusCounter = false;
        ServiceScopeEnum scope = ServiceScopeEnum::None;
    };

    Command() = default;
    explicit Command(Bounds bounds);
    virtual ~Command() = default;

    /// The position in its request, from 1. Set when the request is built.
    int Id = 0;
    /// Optional; called after the command has handled its reply or its failure.
    std::function<void()> OnEnded;

    virtual Messages::MessageTypes MessageType() const = 0;
    Messages::MessageTypes ReplyType() const { return Protocol::ReplyTypeOf(MessageType()); }
    virtual int TimeoutInSeconds() const { return 10; }
    /// Asked when the reply has arrived. A cancelled command gets no callback at all.
    virtual bool IsCancelled() const { return false; }

    Messages::GenericMessage CreateBackendGenericMessage();
    /// Keeps the reply for `OnSuccess`. Logs an error and keeps none if the answer is unusable.
    void PopulateReply(const Messages::GenericMessage& answer);
    /// Returns true if the command stores the response's sync id itself, together with what it stands for.
    virtual bool TakeSyncId(int syncId) { return false; }
    bool CheckBounds() const;
    /// Applies the reply. Fails the command instead if it has none, or if applying it throws.
    void OnSuccess();
    void Fail(ReplyReason reason);

protected:
    virtual void OnFailure() {}

private:
    virtual void FillMessage(google::protobuf::Message& request) const = 0;
    virtual bool IsMessageComplete(google::protobuf::Message& reply) const { return true; }
    /// `reply` is null for a type whose reply has no message.
    virtual void ApplyMessage(google::protobuf::Message* reply) = 0;
    void End();

    Bounds _bounds;
    int _boundUserId = 0;
    int _boundFocusCounter = 0;
    int _boundScopeId = ScopeManager::ScopeIdNone;
    bool _hasReply = false;
    std::shared_ptr<google::protobuf::Message> _reply;
};

using CommandList = std::vector<std::shared_ptr<Command>>;

/// A command with its two messages. They need to be complete types only in the command's own source file.
template <class RequestMessage, class ReplyMessage> class CommandOf : public Command {
public:
    using Request = RequestMessage;
    using Reply = ReplyMessage;
    using Command::Command;

    Messages::MessageTypes MessageType() const final {
        return Messages::MessageTypes(Protocol::Payload<Request>::Type());
    }

protected:
    /// Runs when the request is sent, which may be long after construction. If it throws, the whole group fails.
    virtual void Fill(Request& request) const {}
    /// Return false if the reply lacks a sub-message that `Apply` needs; the command then fails.
    virtual bool IsComplete(const Reply& reply) const { return true; }
    virtual void Apply(const Reply& reply) = 0;

private:
    void FillMessage(google::protobuf::Message& request) const final {
        Fill(Protocol::Payload<Request>::From(request));
    }
    bool IsMessageComplete(google::protobuf::Message& reply) const final {
        return IsComplete(Protocol::Payload<Reply>::From(reply));
    }
    void ApplyMessage(google::protobuf::Message* reply) final { Apply(Protocol::Payload<Reply>::From(*reply)); }
};
