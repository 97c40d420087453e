/*
 * Reads chat actions from JSON into the variant's types. Parse checks that the text is an object
 * and hands it to a reader, which picks the fields through small typed helpers. Those treat absent
 * and null alike and throw WrongKind on a wrong type, which Parse turns into nullopt, so one bad
 * value rejects the whole action.
 */
#include "protocol/core/socket/ChatAction.h"

#include <cstdint>
#include <nlohmann/json.hpp>

namespace Protocol {
namespace {

using Json = nlohmann::json;

// Thrown by the helpers and caught in Parse, so it does not reach callers.
struct WrongKind {};

/// Null when absent.
const Json& Value(const Json& object, const char* key) {
    // Static, because the function returns a reference that must outlive the call.
    static const Json none;
    const auto found = object.find(key);
    return found == object.end() ? none : *found;
}

std::int64_t ToWhole(const Json& value) {
    if (value.is_null()) return 0;
    // Fractions and quoted numbers are refused, so 1.0 and "1" both fail.
    if (!value.is_number_integer()) throw WrongKind();
    // The parser stores non-negative integers as unsigned. Without this check, 9223372036854775808
    // would come out negative.
    if (value.is_number_unsigned() && value.get<std::uint64_t>() > INT64_MAX) throw WrongKind();
    return value.get<std::int64_t>();
}

std::int64_t Whole(const Json& object, const char* key) { return ToWhole(Value(object, key)); }

std::string Text(const Json& object, const char* key) {
    const Json& value = Value(object, key);
    if (value.is_null()) return {};
    if (!value.is_string()) throw WrongKind();
    return value.get<std::string>();
}

// Gives an empty object for an absent one, so lookups can be chained: without "data", its
// "helpers" read as an empty list.
const Json& Object(const Json& object, const char* key) {
    static const Json empty = Json::object();
    const Json& value = Value(object, key);
    if (value.is_null()) return empty;
    if (!value.is_object()) throw WrongKind();
    return value;
}

const Json& List(const Json& object, const char* key) {
    static const Json empty = Json::array();
    const Json& value = Value(object, key);
    if (value.is_null()) return empty;
    if (!value.is_array()) throw WrongKind();
    return value;
}

ChatMessage ReadMessage(const Json& json) {
    ChatMessage message{
        .userId = Whole(json, "uid"),
        .name = Text(json, "name"),
        .text = Text(json, "data"),
        .timestamp = Whole(json, "timestamp"),
    };
    for (const Json& reporter : List(json, "reporters")) message.reporters.push_back(ToWhole(reporter));
    return message;
}

LifeRequest ReadLifeRequest(const Json& json) {
    LifeRequest request{.userId = Whole(json, "uid"), .name = Text(json, "name")};
    for (const Json& helper : List(Object(json, "data"), "helpers")) {
        // Looking up a key in a non-object finds nothing, so without this check a helper given as
        // 5 would read as user 0.
        if (!helper.is_object()) throw WrongKind();
        request.helpers.push_back(Whole(helper, "uid"));
    }
    return request;
}

MemberKicked ReadKick(const Json& json) {
    const Json& data = Object(json, "data");
    const Json& kicked = Object(data, "kickedMember");
    return {
        .userId = Whole(kicked, "id"),
        .name = Text(kicked, "name"),
        .kickerName = Text(Object(data, "kickerMember"), "name"),
    };
}

ChatAction Read(const Json& json) {
    // An absent type reads as 0 and therefore as a chat message.
    const std::int64_t type = Whole(json, "type");
    switch (type) {
        case 0: return ReadMessage(json);
        case 1: return MemberCameOnline{};
        case 2: return MemberWentOffline{};
        case 3: return MemberJoined{.userId = Whole(json, "uid"), .name = Text(json, "name")};
        case 4: return MemberLeft{.userId = Whole(json, "uid"), .name = Text(json, "name")};
        case 5: return ReadLifeRequest(json);
        case 6: return ReadKick(json);
        default: break;
    }
    // Refuses a type that the cast would change: 4294967297 would be reported as 1. A type of 7
    // passes and becomes an UnknownChatAction.
    if (type != static_cast<std::int32_t>(type)) throw WrongKind();
    return UnknownChatAction{.type = static_cast<std::int32_t>(type)};
}

template <class Reader> auto Parse(std::string_view text, Reader read) -> std::optional<decltype(read(Json()))> {
    // With exceptions turned off, invalid text gives a discarded value, which is not an object and
    // so fails the next check.
    const Json json = Json::parse(text, nullptr, false);
    if (!json.is_object()) return std::nullopt;
    try {
        return read(json);
    } catch (const WrongKind&) {
        return std::nullopt;
    }
}

}  // namespace

std::optional<ChatAction> ParseChatAction(std::string_view text) { return Parse(text, Read); }

std::optional<std::int64_t> ParseChatActionUser(std::string_view text) {
    // Only "uid" is checked here, so wrong types elsewhere do not matter. An absent user gives 0,
    // not nullopt.
    return Parse(text, [](const Json& json) { return Whole(json, "uid"); });
}

}  // namespace Protocol
