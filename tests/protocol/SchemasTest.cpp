/*
 * Checks the compiled schemas against each other, against the schema files on disk and against the
 * message catalogue. The death test uses the two schemas that share type names in both orders, and
 * the protoc test lets the stock compiler decode what the codec wrote. The catalogue tests go
 * through the message types and compare payloads, replies and result meanings with rules derived
 * from the enum names or listed here. SCHEMA_ROOT and PROTOC must be defined by the build as
 * string literals, since they are joined to other literals.
 */
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

#include "MakeMessage.h"
#include "protocol/MessageCatalogue.h"
#include "protocol/MessageCodec.h"
#include "protocol/MessageText.h"
#include "protocol/core/messageTypes.pb.h"
#include "protocol/core/request.pb.h"
#include "protocol/core/resultCodes.pb.h"
#include "protocol/core/socket/genericMessage.pb.h"
#include "protocol/events/leaderboardData.pb.h"
#include "protocol/level/LevelData.pb.h"

namespace Http = Tessar::Protobuf::Messages;
namespace Socket = Tessar::Protobuf::Socket::Messages;

namespace {

// Decodes, encodes and prints in turn, stopping at the first step that fails. The bytes must hold
// an id of 1, as the printed text is searched for it.
bool WorksAtFirstUse(const google::protobuf::Message& type, const char* hex) {
    const std::unique_ptr<google::protobuf::Message> message(type.New());
    return Protocol::DecodeInto(*message, Bytes(hex)) && Hex(Protocol::Encode(*message)) == hex &&
           Protocol::ToText(*message).find("\"id\":1") != std::string::npos;
}
// Both set id and type to 1, but type is field 3 here and field 2 in the socket schema, hence 18
// against 10.
bool UseHttp() { return WorksAtFirstUse(Http::GenericMessage::default_instance(), "08 01 18 01"); }
bool UseSocket() { return WorksAtFirstUse(Socket::GenericMessage::default_instance(), "08 01 10 01"); }

/// Returns a command's output, or "failed".
std::string Shell(const std::string& command) {
    std::FILE* pipe = popen((command + " 2>&1").c_str(), "r");
    std::string output;
    char part[4096];
    while (const size_t count = std::fread(part, 1, sizeof part, pipe)) output.append(part, count);
    // The prefix makes a failed command differ from the expected output even if it printed
    // nothing.
    return pclose(pipe) == 0 ? output : "failed: " + output;
}

}  // namespace

/// Both schemas define `GenericMessage` and `MessageTypes`. Each order runs in its own process, so that it really is
/// the first use.
TEST(SchemasDeathTest, TwoOfThemWorkInOneProgramInAnyOrder) {
    // In this style the child starts the program anew and runs only this test. A plain fork would
    // inherit whatever earlier tests had already used.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The exit code carries the result out of the child, and && fixes the order of the two uses.
    EXPECT_EXIT(std::exit(UseHttp() && UseSocket() ? 0 : 1), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(std::exit(UseSocket() && UseHttp() ? 0 : 1), testing::ExitedWithCode(0), "");
}

/// With the schema files as they are, as the servers and the level tools use them.
TEST(Schemas, OthersReadWhatTheGameWrites) {
    struct Case {
        // The folder to run protoc in, below SCHEMA_ROOT.
        const char* folder;
        // The full name as the schema file declares it, which for the socket message is without a
        // package.
        const char* type;
        const char* file;
        AnyMessage message;
    };
    const Case cases[] = {
        {"core", "tessar.protobuf.messages.Request", "request.proto",
         Make<Http::Request>("user { userId: 5 } messages { type: SYNC_FULL_MSG data: '\\001' id: 1 } syncId: -1")},
        {"events", "tessar.protobuf.messages.LeaderboardData", "leaderboardData.proto",
         Make<Http::LeaderboardData>("userGlobal { users { nickname: 'Ana' } } teamGlobal {}")},
        {"core/socket", "GenericMessage", "genericMessage.proto",
         Make<Socket::GenericMessage>("id: 3 type: CONSUME_INBOX_REQUEST")},
        {"level", "Data.Level.LevelData", "LevelData.proto",
         Make<Data::Level::LevelData>("Width: 9 ColumnData { CellData { Exist: true } } RiskMoves: [5, 6]")},
    };
    // The process id keeps test runs at the same time from sharing the file.
    const auto file = std::filesystem::temp_directory_path() / ("message" + std::to_string(getpid()));
    for (const auto& [folder, type, schema, message] : cases) {
        SCOPED_TRACE(schema);
        // Imports are looked up in the schema's own folder first, then in core. The quotes allow
        // spaces in the path.
        const std::string protoc =
            std::string("cd \"" SCHEMA_ROOT "/") + folder + "\" && " PROTOC " -I. -I\"" SCHEMA_ROOT "/core\" ";
        // Compiles every schema in the folder and discards the result. The output must be empty,
        // so a mere warning fails the test too.
        EXPECT_EQ(Shell(protoc + "-o/dev/null *.proto"), "");

        // The stream is a temporary, so the file is closed and complete before the shell reads it.
        std::ofstream(file, std::ios::binary) << Protocol::Encode(*message);
        std::string text;
        // protoc prints the same text format. A field it did not know would appear under its
        // number and break the comparison.
        google::protobuf::TextFormat::PrintToString(*message, &text);
        EXPECT_EQ(Shell(protoc + "--decode=" + type + " " + schema + " < " + file.string()), text);
    }
    std::filesystem::remove(file);
}

TEST(MessageCatalogue, KnowsTheMessageOfEveryType) {
    const auto& types = *Http::MessageTypes_descriptor();
    // Fails when a type is added or removed, as a reminder to look at the catalogue and the rules
    // below.
    EXPECT_EQ(types.value_count(), 97);
    for (int i = 0; i < types.value_count(); ++i) {
        const auto type = static_cast<Http::MessageTypes>(types.value(i)->number());
        const std::string name = Protocol::LogName(type);
        SCOPED_TRACE(name);
        const auto* payload = Protocol::PayloadOf(type);
        // These two types carry no message.
        if (type == Http::UNPARSED_MSG || type == Http::SEND_LOGS_RESPONSE_MSG) {
            EXPECT_FALSE(payload);
            continue;
        }
        ASSERT_TRUE(payload);
        // "PingMsg" carries `PingRequestMessage`, "JoinTeamInfoMsg" `JoinTeamMessage`; the others carry their own name.
        std::string expected = name.substr(0, name.size() - (name.ends_with("Msg") ? 3 : 7)) + "Message";
        // The last 7 characters are "Message", so the word goes in before them: "PingMessage"
        // becomes "PingRequestMessage".
        if (type == Http::PING_MSG || type == Http::LOGIN_MSG) expected.insert(expected.size() - 7, "Request");
        // Relies on the numeric order of the enum and on "Info" being in each name of the range;
        // erase throws if it is not found. "JoinTeamInfoMessage" becomes "JoinTeamMessage".
        if (type >= Http::JOIN_TEAM_INFO_MSG && type <= Http::UPDATE_TEAM_INFO_RESPONSE_MSG) {
            expected.erase(expected.find("Info"), 4);
        }
        EXPECT_EQ(payload->GetDescriptor()->name(), expected);
    }
    // Socket messages are named exactly like their types. The range must have no gaps: a number
    // without a payload gives "none", which differs from its log name.
    for (int i = Socket::GET_CHAT_STATUS_REQUEST; i <= Socket::CONSUME_INBOX_RESPONSE; ++i) {
        const auto type = static_cast<Socket::MessageTypes>(i);
        const auto* payload = Protocol::PayloadOf(type);
        EXPECT_EQ(payload ? payload->GetDescriptor()->name() : "none", Protocol::LogName(type));
    }
}

// Types that are no request, and numbers that are no type, give UNPARSED_MSG. In
// SEND_LIFE_REQUEST_REQUEST only the last word changes for the reply.
TEST(MessageCatalogue, PairsRequestsWithReplies) {
    EXPECT_EQ(Protocol::ReplyTypeOf(Http::KICK_FROM_TEAM_MSG), Http::KICK_FROM_TEAM_RESPONSE_MSG);
    EXPECT_EQ(Protocol::ReplyTypeOf(Http::PING_RESPONSE_MSG), Http::UNPARSED_MSG);
    EXPECT_EQ(Protocol::ReplyTypeOf(static_cast<Http::MessageTypes>(79)), Http::UNPARSED_MSG);
    EXPECT_EQ(Protocol::ReplyTypeOf(Socket::SEND_LIFE_REQUEST_REQUEST), Socket::SEND_LIFE_REQUEST_RESPONSE);
    EXPECT_EQ(Protocol::ReplyTypeOf(Socket::CHAT_ACTION_NOTIFICATION), Socket::UNPARSED_MSG);
}

TEST(MessageCatalogue, TellsWhatAResultMeans) {
    using enum Protocol::RequestOutcome;
    // The position is the number of the result code: 0 is success, 4 and 5 are failed
    // authentication, 7 is out of sync. The loop below must match the length of this list.
    const Protocol::RequestOutcome outcomes[] = {Success,
                                                 Unexpected,
                                                 Unexpected,
                                                 Unexpected,
                                                 AuthenticationFailure,
                                                 AuthenticationFailure,
                                                 Unexpected,
                                                 OutOfSync,
                                                 Unexpected,
                                                 Unexpected,
                                                 Unexpected,
                                                 Unexpected};
    for (int code = 0; code < 12; ++code) {
        EXPECT_EQ(Protocol::OutcomeOf(static_cast<Http::ResultCodes>(code)), outcomes[code]) << code;
    }
}
