/*
 * Checks how the JSON text of a chat action is turned into one of several action types, and which
 * texts are refused. Each parsed action is written out as a short line by a visitor, so that a
 * whole table of inputs can be compared with plain strings. A refused text yields no action and is
 * shown as "broken". A second parser, which reads only the user's id, is checked at the end.
 */
#include "protocol/core/socket/ChatAction.h"

#include <gtest/gtest.h>

#include <sstream>

namespace {

/// "join 7 Ana".
struct Describe {
    // The colon is glued to the name, so an empty name still leaves a mark. With an empty text as
    // well, the line reads "message 7 :  0 []", where the two blanks surround the missing text.
    std::string operator()(const Protocol::ChatMessage& a) const {
        return Join("message", a.userId, a.name + ":", a.text, a.timestamp, a.reporters);
    }
    std::string operator()(const Protocol::MemberCameOnline&) const { return "online"; }
    std::string operator()(const Protocol::MemberWentOffline&) const { return "offline"; }
    std::string operator()(const Protocol::MemberJoined& a) const { return Join("join", a.userId, a.name); }
    std::string operator()(const Protocol::MemberLeft& a) const { return Join("leave", a.userId, a.name); }
    std::string operator()(const Protocol::LifeRequest& a) const { return Join("lives", a.userId, a.name, a.helpers); }
    std::string operator()(const Protocol::MemberKicked& a) const {
        return Join("kick", a.userId, a.name, "by", a.kickerName);
    }
    std::string operator()(const Protocol::UnknownChatAction& a) const { return Join("unknown", a.type); }

    // Each part is written with a blank in front, in the order of the arguments, and the first
    // blank is cut off at the end. Empty parts therefore stay visible as double blanks.
    template <class... Parts> static std::string Join(const Parts&... parts) {
        std::ostringstream text;
        (Write(text, parts), ...);
        return text.str().substr(1);
    }
    static void Write(std::ostream& text, const auto& part) { text << ' ' << part; }
    // Preferred over the general overload for lists of ids, which a stream cannot print by itself.
    static void Write(std::ostream& text, const std::vector<std::int64_t>& ids) {
        text << " [";
        for (const auto id : ids) text << (id == ids.front() ? "" : " ") << id;
        text << ']';
    }
};

}  // namespace

TEST(ChatAction, IsReadFromItsText) {
    struct Case {
        std::string text;
        const char* action;
    };
    // Missing fields and null both give empty values, and an unknown type is kept with its number.
    // A field of the wrong kind is refused only where the type uses it: type 1 ignores its uid.
    // Numbers must fit and are not cut down: 4294967296 is 2^32, which would turn into type 0 in
    // 32 bits, and 18446744073709551615 is beyond a signed 64-bit id. The last case nests 100,000
    // arrays under an unused key, which the parser has to pass over without running out of stack.
    const Case cases[] = {
        {R"({"type":0,"uid":5000000000,"name":"Ana","data":"hi <b>","timestamp":1700000000123,"reporters":[7,8],"new":{}})",
         "message 5000000000 Ana: hi <b> 1700000000123 [7 8]"},
        {R"({"type":0,"uid":7})", "message 7 :  0 []"},
        {R"({"type":0,"uid":7,"name":null,"data":null,"reporters":null})", "message 7 :  0 []"},
        {R"({"type":1,"uid":"not read"})", "online"},
        {R"({"type":2})", "offline"},
        {R"({"type":3,"uid":7,"name":"Ana"})", "join 7 Ana"},
        {R"({"type":4,"uid":7,"name":"Ana"})", "leave 7 Ana"},
        {R"({"type":5,"uid":7,"name":"Ana","data":{"helpers":[{"uid":8},{"uid":9}]}})", "lives 7 Ana [8 9]"},
        {R"({"type":5,"uid":7,"name":"Ana"})", "lives 7 Ana []"},
        {R"({"type":6,"data":{"kickedMember":{"id":7,"name":"Ana"},"kickerMember":{"name":"Ben"}}})",
         "kick 7 Ana by Ben"},
        {R"({"type":6})", "kick 0  by "},
        {R"({"type":7})", "unknown 7"},
        {R"({"type":-1})", "unknown -1"},

        {"", "broken"},
        {"hello", "broken"},
        {"[]", "broken"},
        {R"({"type":0,"data":"cut)", "broken"},
        {R"({"type":0} {"type":1})", "broken"},
        {R"({"type":"0"})", "broken"},
        {R"({"type":4294967296})", "broken"},
        {R"({"type":0,"uid":1.5})", "broken"},
        {R"({"type":0,"uid":18446744073709551615})", "broken"},
        {R"({"type":0,"data":{}})", "broken"},
        {R"({"type":0,"reporters":["7"]})", "broken"},
        {R"({"type":5,"data":[]})", "broken"},
        {R"({"type":5,"data":{"helpers":[8]}})", "broken"},
        {R"({"type":6,"data":{"kickedMember":"Ana"}})", "broken"},
        {R"({"type":1,"new":)" + std::string(100'000, '[') + std::string(100'000, ']') + "}", "online"},
    };
    for (const auto& [text, expected] : cases) {
        const auto action = Protocol::ParseChatAction(text);
        // std::visit needs an overload for each action type, so a new one doesn't compile until
        // Describe handles it. The message is cut to 200 characters because the last input is over
        // 200,000 long.
        EXPECT_EQ(action ? std::visit(Describe(), *action) : "broken", expected) << text.substr(0, 200);
    }
}

// Only the uid matters here, so data of the wrong kind doesn't get in the way. The id must be a
// number inside an object: a quoted "7" and a bare 7 both give nothing.
TEST(ChatAction, NamesTheHelpedUserWhateverElseItHolds) {
    EXPECT_EQ(Protocol::ParseChatActionUser(R"({"type":5,"uid":7,"data":"anything"})"), 7);
    EXPECT_EQ(Protocol::ParseChatActionUser(R"({"uid":"7"})"), std::nullopt);
    EXPECT_EQ(Protocol::ParseChatActionUser("7"), std::nullopt);
}
