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
    std::string name;  // the name at the time of sending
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

/// An action type that this version doesn't know; it is ignored.
struct UnknownChatAction {
    std::int32_t type = 0;
};

/// Something that happened in a team's chat. Names and texts are as players typed them: draw them without markup.
using ChatAction = std::variant<ChatMessage, MemberCameOnline, MemberWentOffline, MemberJoined, MemberLeft, LifeRequest,
                                MemberKicked, UnknownChatAction>;

/// Parses the JSON of one action from the team channel. Returns nullopt if it is not a JSON object or a value has the
/// wrong type; skip only that action. Absent and null values read as 0 or empty.
[[nodiscard]] std::optional<ChatAction> ParseChatAction(std::string_view text);

/// Returns only an action's user. In the reply to a help, that is the member who asked for lives.
[[nodiscard]] std::optional<std::int64_t> ParseChatActionUser(std::string_view text);

}  // namespace Protocol
