#include "protocol/core/SignedInUser.h"

#include "protocol/LocalId.h"
#include "protocol/core/loginResponseMessage.pb.h"

namespace Protocol {

std::optional<SignedInUser> ReadUser(const Tessar::Protobuf::Messages::LoginResponseMessage& reply) {
    const std::int32_t id = LocalId(reply.user().userid());  // an absent user reads as one with id 0
    if (id == 0) return std::nullopt;
    return SignedInUser{.id = id, .token = reply.user().token()};
}

}  // namespace Protocol
