/*
 * Builds protobuf messages from text format and converts between bytes and spaced hex, so that
 * tests can keep their cases in readable tables.
 */
#pragma once

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>
#include <string>
#include <string_view>

using AnyMessage = std::shared_ptr<const google::protobuf::Message>;

/// A message from its text: `Make<Request>("syncId: 3 user { }")`.
template <class M> AnyMessage Make(const std::string& text) {
    auto message = std::make_shared<M>();
    // A bad text fails the test but still returns the message, as far as it was parsed.
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, message.get())) << text;
    return message;
}

/// "08 C8 01" as bytes.
inline std::string Bytes(std::string_view hex) {
    std::string bytes;
    // Each step skips two digits and a space: "08 C8 01" is read at 0, 3 and 6.
    for (size_t i = 0; i + 1 < hex.size(); i += 3) {
        bytes += static_cast<char>(std::strtol(std::string(hex.substr(i, 2)).c_str(), nullptr, 16));
    }
    return bytes;
}

inline std::string Hex(std::string_view bytes) {
    std::string hex;
    // Unsigned, since a negative char would give a negative index for bytes from 0x80 up.
    for (const unsigned char byte : bytes) {
        constexpr std::string_view Digits = "0123456789ABCDEF";
        if (!hex.empty()) hex += ' ';
        hex += Digits[byte / 16];
        hex += Digits[byte % 16];
    }
    return hex;
}
