#pragma once

#include <string>

#include "protocol/Messages.h"

namespace google::protobuf {
class Message;
}

namespace Protocol {

/// A message for the log or an error report, as one line of JSON. The only way to print one: tokens and receipts read
/// "<hidden>" and encoded payloads, which may hold them, only give their size. `DebugString` would show them all.
std::string ToText(const google::protobuf::Message& message);

/// As log lines name a value: `PingResponseMsg` for PING_RESPONSE_MSG, the number when it has no name.
std::string LogName(Tessar::Protobuf::Messages::MessageTypes type);
std::string LogName(Tessar::Protobuf::Messages::ResultCodes code);
std::string LogName(Tessar::Protobuf::Socket::Messages::MessageTypes type);

}  // namespace Protocol
