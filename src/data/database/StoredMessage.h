#pragma once

#include "engine/util/Encoding.h"
#include "protocol/MessageCodec.h"

/// A protocol message in a text column: its encoding in Base64.
namespace StoredMessage {

inline std::string Write(const google::protobuf::Message& message) { return Base64Encode(Protocol::Encode(message)); }

/// Returns nullopt if the text holds no valid message.
template <class M> [[nodiscard]] std::optional<M> Read(const std::string& text) {
    const std::optional<std::string> bytes = Base64Decode(text);
    return bytes ? Protocol::Decode<M>(*bytes) : std::nullopt;
}

}  // namespace StoredMessage
