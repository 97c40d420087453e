#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace Protocol {

struct ChatMessage {
    std::int64_t userId = 0;
    std::string name;  // when sent; the member may have a new one
    std::string text;
    std::int64_t timestamp = 0;           // Unix milliseconds
    std::vector<std::int64_t> reporters;  // members who do not want to see it
};

struct MemberCameOnline {};
struct MemberWentOffline {};

struct MemberJoined {
    std::int64_t userId = 0;
    std::string name;
};

struct MemberLeft {
    std::int64_t userId = 0;
    std::string name;
};

struct LifeRequest {
    std::int64_t userId = 0;
    std::string name;
    std::vector<std::int64_t> helpers;
};

struct MemberKicked {
    std::int64_t userId = 0;
    std::string name;
    std::string kickerName;
};

/// Of a later server.
struct UnknownChatAction {
    std::int32_t type = 0;
};

/// Something that happened in a team's chat. Names and texts are as players typed them: draw them without markup.
using ChatAction = std::variant<ChatMessage, MemberCameOnline, MemberWentOffline, MemberJoined, MemberLeft, LifeRequest,
                                MemberKicked, UnknownChatAction>;

/// Reads the JSON text that the messages of the team channel carry for each action. Nothing when it is no JSON object
/// or a value has the wrong kind: leave out that action alone. Absent and null values read as 0 and empty.
[[nodiscard]] std::optional<ChatAction> ParseChatAction(std::string_view text);

/// The user of any action, all that is read of the one in the reply to a help: whose life request it was.
[[nodiscard]] std::optional<std::int64_t> ParseChatActionUser(std::string_view text);

}  // namespace Protocol
