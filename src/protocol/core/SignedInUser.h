#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "protocol/Messages.h"

namespace Protocol {

/// Who the device is after a login.
struct SignedInUser {
    std::int32_t id = 0;
    std::string token;  // secret
};

/// Nothing when the reply names no user: that login has failed, and whoever was signed in stays so.
[[nodiscard]] std::optional<SignedInUser> ReadUser(const Tessar::Protobuf::Messages::LoginResponseMessage& reply);

}  // namespace Protocol
