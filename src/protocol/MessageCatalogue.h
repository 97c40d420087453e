#pragma once

#include "protocol/Messages.h"

namespace google::protobuf {
class Message;
}

/// What the numbers in the two envelopes stand for.
namespace Protocol {

/// An empty message of the kind that travels under `type`; `New` on it makes one to decode into. Null where no message
/// is read: the reply to a log upload and types without a name.
const google::protobuf::Message* PayloadOf(Tessar::Protobuf::Messages::MessageTypes type);
const google::protobuf::Message* PayloadOf(Tessar::Protobuf::Socket::Messages::MessageTypes type);

/// The type of the reply to a request, UNPARSED_MSG for whatever is no request.
Tessar::Protobuf::Messages::MessageTypes ReplyTypeOf(Tessar::Protobuf::Messages::MessageTypes request);
Tessar::Protobuf::Socket::Messages::MessageTypes ReplyTypeOf(Tessar::Protobuf::Socket::Messages::MessageTypes request);

/// What a result code means to the game.
enum class RequestOutcome {
    Success,
    AuthenticationFailure,  ///< the user or its token is not known: log in anew
    OutOfSync,              ///< ask for a full sync
    Unexpected,             ///< everything else, also codes of later servers: no reply counts
};
RequestOutcome OutcomeOf(Tessar::Protobuf::Messages::ResultCodes code);

}  // namespace Protocol
