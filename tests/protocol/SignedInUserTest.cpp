/*
 * Checks that ReadUser reduces the 64-bit user id of a login reply to its low 32 bits and gives no
 * user when these are zero, even if the full id is not.
 */
#include <cstdint>

#include "MakeMessage.h"
#include "protocol/core/SignedInUser.h"
#include "protocol/core/loginResponseMessage.pb.h"

namespace Http = Tessar::Protobuf::Messages;

TEST(SignedInUser, NeedsAnId) {
    struct Case {
        const char* reply;
        std::int32_t id;  // 0: the login has failed
    };
    const Case cases[] = {
        {"user { userId: 5 token: 't' }", 5},
        {"user { userId: 4294967297 token: 't' }", 1},   // 2^32 + 1
        {"user { userId: 4294967295 token: 't' }", -1},  // 2^32 - 1
        {"user { userId: 4294967296 token: 't' }", 0},
        {"user { token: 't' }", 0},
        {"restore: 1", 0},
    };
    for (const auto& [text, id] : cases) {
        Http::LoginResponseMessage reply;
        // Make returns a const base message, so its content is copied into the concrete type that
        // ReadUser takes.
        reply.CopyFrom(*Make<Http::LoginResponseMessage>(text));
        const auto user = Protocol::ReadUser(reply);
        // Must stop on a mismatch, before the user is accessed.
        ASSERT_EQ(user.has_value(), id != 0) << text;
        if (!user) continue;
        EXPECT_EQ(user->id, id) << text;
        EXPECT_EQ(user->token, "t") << text;
    }
}
