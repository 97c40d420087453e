/*
 * Pins down the wire format of the codec with tables of messages and hex bytes. The first test
 * checks encoding and decoding against the same bytes, the second feeds valid but differently
 * written input and compares what is written back. The others cover input that must be refused and
 * the exact meaning of AreEqual. Cases are built with Make and compared through Hex, so a failure
 * shows readable bytes.
 */
#include "protocol/MessageCodec.h"

#include <limits>

#include "MakeMessage.h"
#include "protocol/core/createTeamMessage.pb.h"
#include "protocol/core/createTeamResponseMessage.pb.h"
#include "protocol/core/dailyBonusInfoMessage.pb.h"
#include "protocol/core/levelMoveSegmentationLevelModify.pb.h"
#include "protocol/core/levelMoveSegmentationRule.pb.h"
#include "protocol/core/request.pb.h"
#include "protocol/core/response.pb.h"
#include "protocol/core/setAvatarMessage.pb.h"
#include "protocol/core/setNicknameMessage.pb.h"
#include "protocol/core/socket/genericMessage.pb.h"
#include "protocol/core/syncInventoryMessage.pb.h"
#include "protocol/core/syncInventoryResponseMessage.pb.h"
#include "protocol/core/teamData.pb.h"
#include "protocol/core/userDetailMetaData.pb.h"
#include "protocol/core/validatePaymentMessage.pb.h"
#include "protocol/core/validatePaymentResponseMessage.pb.h"
#include "protocol/events/joinTeamQuestMessage.pb.h"
#include "protocol/events/setLabyrinthPartyStateMessage.pb.h"
#include "protocol/events/setPuzzleStateMessage.pb.h"
#include "protocol/events/teamQuestTeamInfoMeta.pb.h"
#include "protocol/events/trophyTournamentInfoMessage.pb.h"
#include "protocol/level/LevelData.pb.h"

namespace Http = Tessar::Protobuf::Messages;
namespace Socket = Tessar::Protobuf::Socket::Messages;

// Each row is used in both directions: the message must encode to exactly these bytes, and the
// bytes must decode to an equal message.
TEST(MessageCodec, WritesAndReadsTheseBytes) {
    struct Case {
        AnyMessage message;
        const char* hex;
    };
    // A field starts with its number times 8 plus its wire kind. For "B8 01" that is 0x38 + 128 =
    // 184, field 23 as a varint; the value 2^40 follows as five groups of seven zero bits and then
    // 0x20. A negative number is extended to 64 bits and takes ten bytes. Fields at their default
    // are left out, but an empty message that is set still writes its length 0. Repeated numbers
    // share one length and keep their zeros: [100, 250, 500] takes 1 + 2 + 2 = 5 bytes.
    const Case cases[] = {
        {Make<Http::GenericMessage>("id: 1 type: PING_MSG version: '1.2.3'"), "08 01 18 01 32 05 31 2E 32 2E 33"},
        {Make<Http::GenericMessage>("type: 9999"), "08 8F 4E"},
        {Make<Http::Request>("user {} deviceId: 'abc'"), "12 00 22 03 61 62 63"},
        {Make<Http::Response>(""), ""},
        {Make<Http::UserMetaData>("userId: -1"), "08 FF FF FF FF FF FF FF FF FF 01"},
        {Make<Http::InventoryMetaData>("life: 5 episode: 1"), "20 05 B0 01 01"},
        {Make<Http::InventoryMetaData>("actions: 0x10000000000"), "B8 01 80 80 80 80 80 20"},
        {Make<Http::InventoryMetaData>("taskStars: -1"), "A8 01 FF FF FF FF FF FF FF FF FF 01"},
        {Make<Http::SyncInventoryMessage>("inventory {}"), "0A 00"},
        {Make<Http::SyncInventoryResponseMessage>(""), ""},
        {Make<Http::DailyBonusInfoMessage>("duration: 7200"), "08 A0 38"},
        {Make<Http::SetAvatarMessage>("avatarId: 3"), "08 03"},
        {Make<Http::SetNicknameMessage>("name: 'abc'"), "0A 03 61 62 63"},
        {Make<Http::SetNicknameMessage>("name: 'ééé'"), "0A 06 C3 A9 C3 A9 C3 A9"},
        {Make<Http::UserDetailMetaData>("clProgress: -1"), "20 FF FF FF FF FF FF FF FF FF 01"},
        {Make<Http::ValidatePaymentMessage>("store: 1 message: 's' receipt: 'r' transactionId: 't' productId: 'p'"),
         "08 01 12 01 73 1A 01 72 22 01 74 2A 01 70"},
        {Make<Http::ValidatePaymentResponseMessage>("result: 200"), "08 C8 01"},
        {Make<Http::ValidatePaymentResponseMessage>("adviceConsume: 2"), "28 02"},
        {Make<Http::TeamData>("teamMetaData {}"), "0A 00"},
        {Make<Http::TeamMemberData>("clProgress: -1"), "30 FF FF FF FF FF FF FF FF FF 01"},
        {Make<Http::CreateTeamMessage>("teamMetaData { name: 'abc' badgeId: 7 }"), "0A 07 12 03 61 62 63 18 07"},
        {Make<Http::CreateTeamResponseMessage>("teamId: 300"), "10 AC 02"},
        {Make<Http::LevelMoveSegmentationLevelModify>("offsets: [2, 0, -3]"),
         "12 0C 02 00 FD FF FF FF FF FF FF FF FF 01"},
        {Make<Http::LevelMoveSegmentationRule>("levelNo: 9 period: 5"), "08 09 10 05"},
        {Make<Socket::GenericMessage>("id: 1 type: GET_CHAT_STATUS_REQUEST"), "08 01 10 01"},
        {Make<Http::SetPuzzleStateMessage>("id: 7 seenLevel: 3"), "08 07 18 03"},
        {Make<Http::SetLabyrinthPartyStateMessage>("step: -1"), "18 FF FF FF FF FF FF FF FF FF 01"},
        {Make<Http::JoinTeamQuestMessage>(""), ""},
        {Make<Http::TeamQuestTeamInfoMeta>("targetCounts: [100, 250, 500]"), "12 05 64 FA 01 F4 03"},
        {Make<Http::TrophyTournamentInfoMessage>("sendParticipantList: 1"), "10 01"},
        {Make<Data::Level::LevelData>("PlaneMachineTargets: [-1] RiskMoves: [5] RiskCoins: '10' RescueLevelTheme: 1"),
         "3A 0A FF FF FF FF FF FF FF FF FF 01 82 01 01 05 8A 01 02 31 30 C0 01 01"},
        {Make<Data::Level::ItemData>("ItemType: 1 Scale: 0.5 Offset: [0, -1]"),
         "08 01 4D 00 00 00 3F 52 08 00 00 00 00 00 00 80 BF"},
    };
    for (const auto& [message, hex] : cases) {
        SCOPED_TRACE(message->GetTypeName() + " { " + message->ShortDebugString() + " }");
        EXPECT_EQ(Hex(Protocol::Encode(*message)), hex);
        // New() makes an empty message of the same type behind the base class and hands over its
        // ownership.
        const std::unique_ptr<google::protobuf::Message> decoded(message->New());
        EXPECT_TRUE(Protocol::DecodeInto(*decoded, Bytes(hex)));
        EXPECT_TRUE(Protocol::AreEqual(*decoded, *message)) << decoded->ShortDebugString();
    }
}

// Other writers may order, split or repeat fields in ways this encoder does not. Such input must
// be accepted and comes out again in the encoder's own form.
TEST(MessageCodec, ReadsWhatOthersWriteDifferently) {
    struct Case {
        const char* what;
        // Only the type of this message matters; its content is empty.
        AnyMessage type;
        const char* read;
        const char* written;
    };
    // In the merging case field 2 comes twice, once with the text "ab" and once with the number 5.
    // Both end up in one message of 6 bytes, written in field order. Repeated numbers with a tag
    // each are gathered under one length: three values give "12 03". Unknown fields keep their
    // order among themselves: "7A" is field 15 and "A0 06" is 32 + 6 * 128 = 800, field 100.
    const Case cases[] = {
        {"a default is left out", Make<Http::GenericMessage>(""), "18 00", ""},
        {"a negative zero as well", Make<Http::LevelMoveSegmentationRule>(""), "08 05 1D 00 00 00 80", "08 05"},
        {"also within other messages", Make<Data::Level::GroupData>(""), "12 05 15 00 00 00 80", "12 00"},
        {"the last value wins", Make<Http::GenericMessage>(""), "18 01 18 02", "18 02"},
        {"messages merge", Make<Http::Request>(""), "12 04 12 02 61 62 12 02 08 05", "12 06 08 05 12 02 61 62"},
        {"numbers one by one", Make<Http::LevelMoveSegmentationLevelModify>(""), "10 02 10 00 10 07", "12 03 02 00 07"},
        {"floats one by one", Make<Data::Level::ItemData>(""), "55 00 00 80 3F 55 00 00 00 00",
         "52 08 00 00 80 3F 00 00 00 00"},
        {"unknown fields come last", Make<Http::SetAvatarMessage>(""), "7A 01 78 A0 06 05 08 03",
         "08 03 7A 01 78 A0 06 05"},
        {"as do known ones of another kind", Make<Http::GenericMessage>(""), "1A 01 05 08 01", "08 01 1A 01 05"},
    };
    for (const auto& [what, type, read, written] : cases) {
        SCOPED_TRACE(what);
        const std::unique_ptr<google::protobuf::Message> message(type->New());
        // Stops at the first refusal, since a message that was not decoded has nothing to compare.
        ASSERT_TRUE(Protocol::DecodeInto(*message, Bytes(read)));
        EXPECT_EQ(Hex(Protocol::Encode(*message)), written);
    }
}

TEST(MessageCodec, RejectsInvalidBytes) {
    // 0x7B is 15 * 8 + 3 and opens a group in field 15, 0x7C closes it. The groups are balanced,
    // so only a limit on nesting can refuse them; plain recursion would go 100,000 levels deep.
    const std::string deepGroups = std::string(100'000, '\x7B') + std::string(100'000, '\x7C');
    struct Case {
        const char* what;
        // A string with its own length, because bytes such as "00 01" would end at once as a C
        // string.
        std::string bytes;
    };
    // The length "FF FF FF FF 07" reads as 2^31 - 1, with a single byte behind it. 0x1F is 3 * 8 +
    // 7, and wire kinds end at 5. The number that is too long has ten bytes that announce another,
    // then an eleventh.
    const Case cases[] = {
        {"cut within a field", Bytes("08 01 12 05 61")},
        {"cut before a value", Bytes("18")},
        {"length beyond the end", Bytes("12 FF FF FF FF 07 61")},
        {"number longer than ten bytes", Bytes("18 FF FF FF FF FF FF FF FF FF FF 01")},
        {"field 0", Bytes("00 01")},
        {"kind of field that does not exist", Bytes("1F 01")},
        {"group that never opened", Bytes("7C")},
        {"groups within groups within groups", deepGroups},
        {"text that is no UTF-8", Bytes("32 01 FF")},
    };
    // Protobuf may log the input it refuses, which is expected here.
    google::protobuf::LogSilencer silencer;
    for (const auto& [what, bytes] : cases) {
        EXPECT_FALSE(Protocol::Decode<Http::GenericMessage>(bytes)) << what;
    }
}

// Equality covers the type, the presence of inner messages and unknown fields, not just the values
// of known fields.
TEST(MessageCodec, EqualMeansTheSameContent) {
    struct Case {
        AnyMessage a, b;
        bool equal;
    };
    // Comparing floats with == would give the opposite of both expected results: NaN differs from
    // itself, and 0 equals -0. The expectations are those of comparing the bits.
    const float nan = std::numeric_limits<float>::quiet_NaN();
    // The setter takes the float as it is, including NaN and the sign of zero.
    const auto rule = [](float threshold) {
        auto message = std::make_shared<Http::LevelMoveSegmentationRule>();
        message->set_egothreshold(threshold);
        return message;
    };
    const auto withUnknownField = std::make_shared<Http::TeamMetaData>();
    // No known field is set, so only this unknown one tells the message from an empty one.
    withUnknownField->GetReflection()->MutableUnknownFields(withUnknownField.get())->AddVarint(99, 1);
    const Case cases[] = {
        {Make<Http::TeamMetaData>("teamId: 5 name: 'a'"), Make<Http::TeamMetaData>("teamId: 5 name: 'a'"), true},
        {Make<Http::TeamMetaData>("teamId: 5"), Make<Http::TeamMetaData>("teamId: 6"), false},
        {Make<Http::TeamMetaData>(""), withUnknownField, false},
        {Make<Http::TeamMetaData>(""), Make<Http::TeamMemberData>(""), false},
        {Make<Http::TeamData>(""), Make<Http::TeamData>("teamMetaData {}"), false},
        {rule(nan), rule(nan), true},
        {rule(0.0f), rule(-0.0f), false},
    };
    for (const auto& [a, b, equal] : cases) {
        EXPECT_EQ(Protocol::AreEqual(*a, *b), equal) << a->ShortDebugString() << " / " << b->ShortDebugString();
    }
}
