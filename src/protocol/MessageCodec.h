#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

namespace Protocol {

/// Returns the wire format, which is also how some messages are stored.
std::string Encode(const google::protobuf::Message& message);

/// Returns false if the bytes are invalid, in which case `message` must not be used.
[[nodiscard]] bool DecodeInto(google::protobuf::Message& message, std::string_view bytes);

/// Returns nullopt if the bytes are invalid. Unknown fields are kept and encoded again.
template <class M> [[nodiscard]] std::optional<M> Decode(std::string_view bytes) {
    std::optional<M> message(std::in_place);
    if (!DecodeInto(*message, bytes)) message.reset();
    return message;
}

/// Compares all fields, unknown ones too. An absent message differs from an empty one, and floats are compared by their
/// bits, so that a message always equals its copy.
bool AreEqual(const google::protobuf::Message& a, const google::protobuf::Message& b);

}  // namespace Protocol
