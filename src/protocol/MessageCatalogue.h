#pragma once

#include "protocol/Messages.h"

namespace google::protobuf {
class Message;
}

/// What the numbers in the two envelopes stand for.
namespace Protocol {

/// Returns the prototype of the message sent under `type`; call `New` on it to get one to decode into. Returns null for
/// the reply to a log upload and for unnamed types.
const google::protobuf::Message* PayloadOf(Tessar::Protobuf::Messages::MessageTypes type);
const google::protobuf::Message* PayloadOf(Tessar::Protobuf::Socket::Messages::MessageTypes type);

/// The same table by message class. It lets a template handle a message that is only forward-declared.
template <class M> struct Payload {
    /// Its value of `MessageTypes`, in the enum of the envelope that it travels in.
    static int Type();
    static const google::protobuf::Message& Empty();
    /// `message` must be an `M`.
    static M& From(google::protobuf::Message& message);
};

/// Returns the type of a request's reply, or UNPARSED_MSG if the type is not a request.
Tessar::Protobuf::Messages::MessageTypes ReplyTypeOf(Tessar::Protobuf::Messages::MessageTypes request);
Tessar::Protobuf::Socket::Messages::MessageTypes ReplyTypeOf(Tessar::Protobuf::Socket::Messages::MessageTypes request);

/// What a result code means to the game.
enum class RequestOutcome {
    Success,
    AuthenticationFailure,  ///< unknown user or token: log in again
    OutOfSync,              ///< ask for a full sync
    Unexpected,             ///< any other code, including those of newer servers; all replies are discarded
};
RequestOutcome OutcomeOf(Tessar::Protobuf::Messages::ResultCodes code);

}  // namespace Protocol
