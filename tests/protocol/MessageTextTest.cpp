/*
 * Checks the two ways in which messages reach a log: ToText, which prints a whole message as a
 * single line of JSON with confidential fields hidden, and LogName, which turns enum values into
 * words. Both are tested by comparing exact strings, so a change in field order, quoting or
 * spacing shows up as a failure.
 */
#include "protocol/MessageText.h"

#include "MakeMessage.h"
#include "protocol/core/getSocialInfoResponseMessage.pb.h"
#include "protocol/core/levelMoveSegmentationRule.pb.h"
#include "protocol/core/loginRequestMessage.pb.h"
#include "protocol/core/loginResponseMessage.pb.h"
#include "protocol/core/request.pb.h"
#include "protocol/core/resultCodes.pb.h"
#include "protocol/core/socket/genericMessage.pb.h"
#include "protocol/core/socket/getChatStatusResponse.pb.h"
#include "protocol/core/syncFullResponseMessage.pb.h"
#include "protocol/core/validatePaymentMessage.pb.h"
#include "protocol/core/validatePaymentResponseMessage.pb.h"
#include "protocol/events/duckRaceOpponentsMeta.pb.h"

namespace Http = Tessar::Protobuf::Messages;
namespace Socket = Tessar::Protobuf::Socket::Messages;

// Hidden fields still show that they were set, and byte fields show their length alone, whatever
// they contain.
TEST(MessageText, PrintsOneLineWithoutSecrets) {
    struct Case {
        AnyMessage message;
        const char* text;
    };
    // 64-bit numbers are quoted, because JSON readers that use doubles lose digits above 2^53;
    // 32-bit ones such as syncId are not. NaN is quoted as JSON has no such number, and an enum
    // value without a name appears as its number. Zeros inside a list are kept, as in [60,0], and
    // so are empty inner messages. A line break within a text is escaped, which keeps the output
    // on one line.
    const Case cases[] = {
        {Make<Http::Request>(""), R"({})"},
        {Make<Http::Request>("user { userId: 5 token: 'x' } messages { type: PING_MSG data: 'token' } syncId: -2"),
         R"({"messages":[{"type":"PING_MSG","data":"<5 bytes>"}],"user":{"userId":"5","token":"<hidden>"},"syncId":-2})"},
        {Make<Http::LoginRequestMessage>("autoLoginId: 'x' consentTimestamp: 7"),
         R"({"autoLoginId":"<hidden>","consentTimestamp":"7"})"},
        {Make<Http::LoginResponseMessage>("user {}"), R"({"user":{}})"},
        {Make<Http::GetSocialInfoResponseMessage>("teamid: 5 token: 'x'"), R"({"teamid":"5","token":"<hidden>"})"},
        {Make<Http::ValidatePaymentMessage>("store: 1 message: 'x' receipt: 'x' transactionId: 't'"),
         R"({"store":1,"message":"<hidden>","receipt":"<hidden>","transactionId":"t"})"},
        {Make<Http::ValidatePaymentResponseMessage>("receipt: 'x' replySignature: 'x'"),
         R"({"receipt":"<hidden>","replySignature":"<hidden>"})"},
        {Make<Http::SyncFullResponseMessage>("lastCLEnteredLevel: 40"), R"({"lastCLEnteredLevel":40})"},
        {Make<Http::GenericMessage>("type: 9999 resultCode: RESULT_THROTTLE"),
         R"({"type":9999,"resultCode":"RESULT_THROTTLE"})"},
        {Make<Http::LevelMoveSegmentationRule>("tryThresholdLow: 0.1 tryThresholdHigh: 3 egoThreshold: nan"),
         R"({"tryThresholdLow":0.1,"tryThresholdHigh":3,"egoThreshold":"NaN"})"},
        {Make<Http::DuckRaceOpponentsMeta>("opponents { nickname: 'Ana' interval: [60, 0] } opponents {}"),
         R"({"opponents":[{"nickname":"Ana","interval":[60,0]},{}]})"},
        {Make<Socket::GetChatStatusResponse>(R"(chat: "a\n\"b\"")"), R"({"chat":["a\n\"b\""]})"},
    };
    for (const auto& [message, text] : cases) EXPECT_EQ(Protocol::ToText(*message), text) << message->GetTypeName();
}

// Underscores go and each word keeps only its first capital, so FB becomes "Fb". A value that the
// enum does not define, such as 42, is given as its number. Enums of both schemas are accepted.
TEST(MessageText, NamesValuesForTheLog) {
    EXPECT_EQ(Protocol::LogName(Http::PING_RESPONSE_MSG), "PingResponseMsg");
    EXPECT_EQ(Protocol::LogName(Http::RESULT_INVALID_FB_CONNECT_SCENARIO), "ResultInvalidFbConnectScenario");
    EXPECT_EQ(Protocol::LogName(static_cast<Http::ResultCodes>(42)), "42");
    EXPECT_EQ(Protocol::LogName(Socket::CHAT_ACTION_NOTIFICATION), "ChatActionNotification");
}
