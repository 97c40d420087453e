#pragma once

#include <memory>
#include <string>

#include "protocol/MessageCatalogue.h"

namespace SocketMessages = Tessar::Protobuf::Socket::Messages;

/// A request over the team channel. It ends exactly once: with its reply, or in `ResolveGenericError`. Derive from
/// `SocketCommandOf`, below.
class SocketCommand : public std::enable_shared_from_this<SocketCommand> {
public:
    /// The game's own error codes; the others are the server's result codes.
    static constexpr int WrongReplyCode = -1, TimeoutCode = -2;

    virtual ~SocketCommand() = default;

    /// The command must be owned by a `shared_ptr`; the channel keeps it alive until it ends.
    void Send();
    int Id() const { return _id; }
    void ResolveResponse(const SocketMessages::GenericMessage& message);

protected:
    /// Seconds. The time-out comes up to one second earlier, since timers tick on whole seconds.
    virtual int64_t TTL() const { return 5; }
    /// Reports the error to analytics. Overrides call this first.
    virtual void ResolveGenericError(int resultCode);

private:
    virtual SocketMessages::MessageTypes GetRequestType() const = 0;
    virtual void FillMessage(google::protobuf::Message& request) const = 0;
    virtual void ApplyMessage(google::protobuf::Message& reply) = 0;
    std::string TimeoutId() const { return "SocketCommandTimeout" + std::to_string(_id); }
    void Timeout();

    int _id = 0;
};

/// A socket command with its two messages, like `CommandOf`.
template <class RequestMessage, class ReplyMessage> class SocketCommandOf : public SocketCommand {
public:
    using Request = RequestMessage;
    using Reply = ReplyMessage;

protected:
    virtual void Fill(Request& request) const {}
    virtual void Apply(const Reply& reply) = 0;

private:
    SocketMessages::MessageTypes GetRequestType() const final {
        return SocketMessages::MessageTypes(Protocol::Payload<Request>::Type());
    }
    void FillMessage(google::protobuf::Message& request) const final {
        Fill(Protocol::Payload<Request>::From(request));
    }
    void ApplyMessage(google::protobuf::Message& reply) final { Apply(Protocol::Payload<Reply>::From(reply)); }
};
