#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "protocol/Messages.h"

namespace Protocol {

/// The user that the device is signed in as after a login.
struct SignedInUser {
    std::int32_t id = 0;
    std::string token;  // secret
};

/// Returns nullopt if the reply names no user. The login has then failed, and the previous user stays signed in.
[[nodiscard]] std::optional<SignedInUser> ReadUser(const Tessar::Protobuf::Messages::LoginResponseMessage& reply);

}  // namespace Protocol
