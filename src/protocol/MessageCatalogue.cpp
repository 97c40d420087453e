/*
 * Ties the message type numbers of the HTTP and socket protocols to their generated protobuf
 * classes, in both directions. Two tables hold one row per message, and macros expand them twice:
 * into `Payload<M>`, which leads from a class to its number, and into the cases of `PayloadOf`,
 * which leads from a number to an empty message of its class. `ReplyTypeOf` names the reply that
 * belongs to a request, and `OutcomeOf` sorts an HTTP result code into the few outcomes that
 * callers tell apart. Nothing here keeps state that changes.
 */
#include "protocol/MessageCatalogue.h"

#include "protocol/core/createTeamMessage.pb.h"
#include "protocol/core/createTeamResponseMessage.pb.h"
#include "protocol/core/dailyBonusInfoMessage.pb.h"
#include "protocol/core/dailyBonusInfoResponseMessage.pb.h"
#include "protocol/core/getLevelMoveSegmentationRulesMessage.pb.h"
#include "protocol/core/getLevelMoveSegmentationRulesResponseMessage.pb.h"
#include "protocol/core/getSocialInfoMessage.pb.h"
#include "protocol/core/getSocialInfoResponseMessage.pb.h"
#include "protocol/core/getTeamInfoMessage.pb.h"
#include "protocol/core/getTeamInfoResponseMessage.pb.h"
#include "protocol/core/getTeamSuggestionMessage.pb.h"
#include "protocol/core/getTeamSuggestionResponseMessage.pb.h"
#include "protocol/core/joinTeamMessage.pb.h"
#include "protocol/core/joinTeamResponseMessage.pb.h"
#include "protocol/core/kickFromTeamMessage.pb.h"
#include "protocol/core/kickFromTeamResponseMessage.pb.h"
#include "protocol/core/leaveTeamMessage.pb.h"
#include "protocol/core/leaveTeamResponseMessage.pb.h"
#include "protocol/core/loginRequestMessage.pb.h"
#include "protocol/core/loginResponseMessage.pb.h"
#include "protocol/core/messageTypes.pb.h"
#include "protocol/core/pingRequestMessage.pb.h"
#include "protocol/core/pingResponseMessage.pb.h"
#include "protocol/core/reportChatMessageMessage.pb.h"
#include "protocol/core/reportChatMessageResponseMessage.pb.h"
#include "protocol/core/resultCodes.pb.h"
#include "protocol/core/searchTeamMessage.pb.h"
#include "protocol/core/searchTeamResponseMessage.pb.h"
#include "protocol/core/sendLogsMessage.pb.h"
#include "protocol/core/setAvatarMessage.pb.h"
#include "protocol/core/setAvatarResponseMessage.pb.h"
#include "protocol/core/setNicknameMessage.pb.h"
#include "protocol/core/setNicknameResponseMessage.pb.h"
#include "protocol/core/socket/chatActionNotification.pb.h"
#include "protocol/core/socket/consumeInboxRequest.pb.h"
#include "protocol/core/socket/consumeInboxResponse.pb.h"
#include "protocol/core/socket/getChatStatusRequest.pb.h"
#include "protocol/core/socket/getChatStatusResponse.pb.h"
#include "protocol/core/socket/helpLifeRequestNotification.pb.h"
#include "protocol/core/socket/helpLifeRequestRequest.pb.h"
#include "protocol/core/socket/helpLifeRequestResponse.pb.h"
#include "protocol/core/socket/messageTypes.pb.h"
#include "protocol/core/socket/sendChatMessageRequest.pb.h"
#include "protocol/core/socket/sendChatMessageResponse.pb.h"
#include "protocol/core/socket/sendLifeRequestRequest.pb.h"
#include "protocol/core/socket/sendLifeRequestResponse.pb.h"
#include "protocol/core/syncFullMessage.pb.h"
#include "protocol/core/syncFullResponseMessage.pb.h"
#include "protocol/core/syncInventoryMessage.pb.h"
#include "protocol/core/syncInventoryResponseMessage.pb.h"
#include "protocol/core/updateTeamMessage.pb.h"
#include "protocol/core/updateTeamResponseMessage.pb.h"
#include "protocol/core/validatePaymentMessage.pb.h"
#include "protocol/core/validatePaymentResponseMessage.pb.h"
#include "protocol/events/duckRaceInfoMessage.pb.h"
#include "protocol/events/duckRaceInfoResponseMessage.pb.h"
#include "protocol/events/eventInfoMessage.pb.h"
#include "protocol/events/eventInfoResponseMessage.pb.h"
#include "protocol/events/getAchievementsMessage.pb.h"
#include "protocol/events/getAchievementsResponseMessage.pb.h"
#include "protocol/events/getChampionsLeagueInfoMessage.pb.h"
#include "protocol/events/getChampionsLeagueInfoResponseMessage.pb.h"
#include "protocol/events/getLeaderboardMessage.pb.h"
#include "protocol/events/getLeaderboardResponseMessage.pb.h"
#include "protocol/events/getLightningDuelInfoMessage.pb.h"
#include "protocol/events/getLightningDuelInfoResponseMessage.pb.h"
#include "protocol/events/getTeamQuestInfoMessage.pb.h"
#include "protocol/events/getTeamQuestInfoResponseMessage.pb.h"
#include "protocol/events/joinChampionsLeagueMessage.pb.h"
#include "protocol/events/joinChampionsLeagueResponseMessage.pb.h"
#include "protocol/events/joinDuckRaceMessage.pb.h"
#include "protocol/events/joinDuckRaceResponseMessage.pb.h"
#include "protocol/events/joinLightningDuelMessage.pb.h"
#include "protocol/events/joinLightningDuelResponseMessage.pb.h"
#include "protocol/events/joinTeamQuestMessage.pb.h"
#include "protocol/events/joinTeamQuestResponseMessage.pb.h"
#include "protocol/events/marathonInfoMessage.pb.h"
#include "protocol/events/marathonInfoResponseMessage.pb.h"
#include "protocol/events/partyInfoMessage.pb.h"
#include "protocol/events/partyInfoResponseMessage.pb.h"
#include "protocol/events/setCoinPartyStateMessage.pb.h"
#include "protocol/events/setCoinPartyStateResponseMessage.pb.h"
#include "protocol/events/setDuckRaceStateMessage.pb.h"
#include "protocol/events/setDuckRaceStateResponseMessage.pb.h"
#include "protocol/events/setLabyrinthPartyStateMessage.pb.h"
#include "protocol/events/setLabyrinthPartyStateResponseMessage.pb.h"
#include "protocol/events/setPuzzleStateMessage.pb.h"
#include "protocol/events/setPuzzleStateResponseMessage.pb.h"
#include "protocol/events/setReflexPartyStateMessage.pb.h"
#include "protocol/events/setReflexPartyStateResponseMessage.pb.h"
#include "protocol/events/syncAchievementsMessage.pb.h"
#include "protocol/events/syncAchievementsResponseMessage.pb.h"
#include "protocol/events/syncChampionsLeagueClaimedMessage.pb.h"
#include "protocol/events/syncChampionsLeagueClaimedResponseMessage.pb.h"
#include "protocol/events/syncChampionsLeagueProgressMessage.pb.h"
#include "protocol/events/syncChampionsLeagueProgressResponseMessage.pb.h"
#include "protocol/events/syncLightningDuelProgressMessage.pb.h"
#include "protocol/events/syncLightningDuelProgressResponseMessage.pb.h"
#include "protocol/events/syncMarathonProgressMessage.pb.h"
#include "protocol/events/syncMarathonProgressResponseMessage.pb.h"
#include "protocol/events/syncTeamQuestActiveQuestMessage.pb.h"
#include "protocol/events/syncTeamQuestActiveQuestResponseMessage.pb.h"
#include "protocol/events/syncTeamQuestTeamRewardClaimMessage.pb.h"
#include "protocol/events/syncTeamQuestTeamRewardClaimResponseMessage.pb.h"
#include "protocol/events/syncTrophyTournamentClaimedMessage.pb.h"
#include "protocol/events/syncTrophyTournamentClaimedResponseMessage.pb.h"
#include "protocol/events/syncTrophyTournamentProgressMessage.pb.h"
#include "protocol/events/syncTrophyTournamentProgressResponseMessage.pb.h"
#include "protocol/events/trophyTournamentInfoMessage.pb.h"
#include "protocol/events/trophyTournamentInfoResponseMessage.pb.h"

// clang-format off
#define HTTP_PAYLOADS(ROW) \
    ROW(PING_MSG, PingRequestMessage) \
    ROW(PING_RESPONSE_MSG, PingResponseMessage) \
    ROW(LOGIN_MSG, LoginRequestMessage) \
    ROW(LOGIN_RESPONSE_MSG, LoginResponseMessage) \
    ROW(SYNC_INVENTORY_MSG, SyncInventoryMessage) \
    ROW(SYNC_INVENTORY_RESPONSE_MSG, SyncInventoryResponseMessage) \
    ROW(SYNC_FULL_MSG, SyncFullMessage) \
    ROW(SYNC_FULL_RESPONSE_MSG, SyncFullResponseMessage) \
    ROW(SEND_LOGS_MSG, SendLogsMessage) \
    ROW(PARTY_INFO_MSG, PartyInfoMessage) \
    ROW(PARTY_INFO_RESPONSE_MSG, PartyInfoResponseMessage) \
    ROW(SET_PUZZLE_STATE_MSG, SetPuzzleStateMessage) \
    ROW(SET_PUZZLE_STATE_RESPONSE_MSG, SetPuzzleStateResponseMessage) \
    ROW(VALIDATE_PAYMENT_MSG, ValidatePaymentMessage) \
    ROW(VALIDATE_PAYMENT_RESPONSE_MSG, ValidatePaymentResponseMessage) \
    ROW(SET_COIN_PARTY_STATE_MSG, SetCoinPartyStateMessage) \
    ROW(SET_COIN_PARTY_STATE_RESPONSE_MSG, SetCoinPartyStateResponseMessage) \
    ROW(EVENT_INFO_MSG, EventInfoMessage) \
    ROW(EVENT_INFO_RESPONSE_MSG, EventInfoResponseMessage) \
    ROW(SET_NICKNAME_MSG, SetNicknameMessage) \
    ROW(SET_NICKNAME_RESPONSE_MSG, SetNicknameResponseMessage) \
    ROW(DUCK_RACE_INFO_MSG, DuckRaceInfoMessage) \
    ROW(DUCK_RACE_INFO_RESPONSE_MSG, DuckRaceInfoResponseMessage) \
    ROW(JOIN_DUCK_RACE_MSG, JoinDuckRaceMessage) \
    ROW(JOIN_DUCK_RACE_RESPONSE_MSG, JoinDuckRaceResponseMessage) \
    ROW(SET_DUCK_RACE_STATE_MSG, SetDuckRaceStateMessage) \
    ROW(SET_DUCK_RACE_STATE_RESPONSE_MSG, SetDuckRaceStateResponseMessage) \
    ROW(MARATHON_INFO_MSG, MarathonInfoMessage) \
    ROW(MARATHON_INFO_RESPONSE_MSG, MarathonInfoResponseMessage) \
    ROW(SYNC_MARATHON_PROGRESS_MSG, SyncMarathonProgressMessage) \
    ROW(SYNC_MARATHON_PROGRESS_RESPONSE_MSG, SyncMarathonProgressResponseMessage) \
    ROW(SET_REFLEX_PARTY_STATE_MSG, SetReflexPartyStateMessage) \
    ROW(SET_REFLEX_PARTY_STATE_RESPONSE_MSG, SetReflexPartyStateResponseMessage) \
    ROW(SET_LABYRINTH_PARTY_STATE_MSG, SetLabyrinthPartyStateMessage) \
    ROW(SET_LABYRINTH_PARTY_STATE_RESPONSE_MSG, SetLabyrinthPartyStateResponseMessage) \
    ROW(DAILY_BONUS_INFO_MSG, DailyBonusInfoMessage) \
    ROW(DAILY_BONUS_INFO_RESPONSE_MSG, DailyBonusInfoResponseMessage) \
    ROW(TROPHY_TOURNAMENT_INFO_MSG, TrophyTournamentInfoMessage) \
    ROW(TROPHY_TOURNAMENT_INFO_RESPONSE_MSG, TrophyTournamentInfoResponseMessage) \
    ROW(SYNC_TROPHY_TOURNAMENT_PROGRESS_MSG, SyncTrophyTournamentProgressMessage) \
    ROW(SYNC_TROPHY_TOURNAMENT_PROGRESS_RESPONSE_MSG, SyncTrophyTournamentProgressResponseMessage) \
    ROW(SYNC_TROPHY_TOURNAMENT_CLAIMED_MSG, SyncTrophyTournamentClaimedMessage) \
    ROW(SYNC_TROPHY_TOURNAMENT_CLAIMED_RESPONSE_MSG, SyncTrophyTournamentClaimedResponseMessage) \
    ROW(GET_CHAMPIONS_LEAGUE_INFO_MESSAGE, GetChampionsLeagueInfoMessage) \
    ROW(GET_CHAMPIONS_LEAGUE_INFO_RESPONSE_MESSAGE, GetChampionsLeagueInfoResponseMessage) \
    ROW(JOIN_CHAMPIONS_LEAGUE_MESSAGE, JoinChampionsLeagueMessage) \
    ROW(JOIN_CHAMPIONS_LEAGUE_RESPONSE_MESSAGE, JoinChampionsLeagueResponseMessage) \
    ROW(SYNC_CHAMPIONS_LEAGUE_PROGRESS_MESSAGE, SyncChampionsLeagueProgressMessage) \
    ROW(SYNC_CHAMPIONS_LEAGUE_PROGRESS_RESPONSE_MESSAGE, SyncChampionsLeagueProgressResponseMessage) \
    ROW(SYNC_CHAMPIONS_LEAGUE_CLAIMED_MESSAGE, SyncChampionsLeagueClaimedMessage) \
    ROW(SYNC_CHAMPIONS_LEAGUE_CLAIMED_RESPONSE_MESSAGE, SyncChampionsLeagueClaimedResponseMessage) \
    ROW(SYNC_ACHIEVEMENTS_MESSAGE, SyncAchievementsMessage) \
    ROW(SYNC_ACHIEVEMENTS_RESPONSE_MESSAGE, SyncAchievementsResponseMessage) \
    ROW(GET_ACHIEVEMENTS_MESSAGE, GetAchievementsMessage) \
    ROW(GET_ACHIEVEMENTS_RESPONSE_MESSAGE, GetAchievementsResponseMessage) \
    ROW(JOIN_LIGHTNING_DUEL_MSG, JoinLightningDuelMessage) \
    ROW(JOIN_LIGHTNING_DUEL_RESPONSE_MSG, JoinLightningDuelResponseMessage) \
    ROW(GET_LIGHTNING_DUEL_INFO_MSG, GetLightningDuelInfoMessage) \
    ROW(GET_LIGHTNING_DUEL_INFO_RESPONSE_MSG, GetLightningDuelInfoResponseMessage) \
    ROW(SYNC_LIGHTNING_DUEL_PROGRESS_MSG, SyncLightningDuelProgressMessage) \
    ROW(SYNC_LIGHTNING_DUEL_PROGRESS_RESPONSE_MSG, SyncLightningDuelProgressResponseMessage) \
    ROW(SET_AVATAR_MSG, SetAvatarMessage) \
    ROW(SET_AVATAR_RESPONSE_MSG, SetAvatarResponseMessage) \
    ROW(GET_TEAM_QUEST_INFO_MSG, GetTeamQuestInfoMessage) \
    ROW(GET_TEAM_QUEST_INFO_RESPONSE_MSG, GetTeamQuestInfoResponseMessage) \
    ROW(JOIN_TEAM_QUEST_MSG, JoinTeamQuestMessage) \
    ROW(JOIN_TEAM_QUEST_RESPONSE_MSG, JoinTeamQuestResponseMessage) \
    ROW(SYNC_TEAM_QUEST_ACTIVE_QUEST_MSG, SyncTeamQuestActiveQuestMessage) \
    ROW(SYNC_TEAM_QUEST_ACTIVE_QUEST_RESPONSE_MSG, SyncTeamQuestActiveQuestResponseMessage) \
    ROW(SYNC_TEAM_QUEST_TEAM_REWARD_CLAIM_MSG, SyncTeamQuestTeamRewardClaimMessage) \
    ROW(SYNC_TEAM_QUEST_TEAM_REWARD_CLAIM_RESPONSE_MSG, SyncTeamQuestTeamRewardClaimResponseMessage) \
    ROW(GET_LEADERBOARD_MSG, GetLeaderboardMessage) \
    ROW(GET_LEADERBOARD_RESPONSE_MSG, GetLeaderboardResponseMessage) \
    ROW(GET_LEVEL_MOVE_SEGMENTATION_RULES_MSG, GetLevelMoveSegmentationRulesMessage) \
    ROW(GET_LEVEL_MOVE_SEGMENTATION_RULES_RESPONSE_MSG, GetLevelMoveSegmentationRulesResponseMessage) \
    ROW(REPORT_CHAT_MESSAGE_MSG, ReportChatMessageMessage) \
    ROW(REPORT_CHAT_MESSAGE_RESPONSE_MSG, ReportChatMessageResponseMessage) \
    ROW(GET_SOCIAL_INFO_MSG, GetSocialInfoMessage) \
    ROW(GET_SOCIAL_INFO_RESPONSE_MSG, GetSocialInfoResponseMessage) \
    ROW(CREATE_TEAM_MSG, CreateTeamMessage) \
    ROW(CREATE_TEAM_RESPONSE_MSG, CreateTeamResponseMessage) \
    ROW(GET_TEAM_SUGGESTION_MSG, GetTeamSuggestionMessage) \
    ROW(GET_TEAM_SUGGESTION_RESPONSE_MSG, GetTeamSuggestionResponseMessage) \
    ROW(SEARCH_TEAM_MSG, SearchTeamMessage) \
    ROW(SEARCH_TEAM_RESPONSE_MSG, SearchTeamResponseMessage) \
    ROW(GET_TEAM_INFO_MSG, GetTeamInfoMessage) \
    ROW(GET_TEAM_INFO_RESPONSE_MSG, GetTeamInfoResponseMessage) \
    ROW(JOIN_TEAM_INFO_MSG, JoinTeamMessage) \
    ROW(JOIN_TEAM_INFO_RESPONSE_MSG, JoinTeamResponseMessage) \
    ROW(LEAVE_TEAM_INFO_MSG, LeaveTeamMessage) \
    ROW(LEAVE_TEAM_INFO_RESPONSE_MSG, LeaveTeamResponseMessage) \
    ROW(UPDATE_TEAM_INFO_MSG, UpdateTeamMessage) \
    ROW(UPDATE_TEAM_INFO_RESPONSE_MSG, UpdateTeamResponseMessage) \
    ROW(KICK_FROM_TEAM_MSG, KickFromTeamMessage) \
    ROW(KICK_FROM_TEAM_RESPONSE_MSG, KickFromTeamResponseMessage)

// Holds five requests with their responses, and two notifications, which have no response. The
// names are bare, as in the HTTP table, because each expansion supplies the namespace. One column
// can't be derived from the other: in the HTTP table, for example, JOIN_TEAM_INFO_MSG goes with
// JoinTeamMessage. A new request with a reply needs two rows here and also a case in the socket
// `ReplyTypeOf`, which isn't generated from this table.
#define SOCKET_PAYLOADS(ROW) \
    ROW(GET_CHAT_STATUS_REQUEST, GetChatStatusRequest) \
    ROW(GET_CHAT_STATUS_RESPONSE, GetChatStatusResponse) \
    ROW(SEND_CHAT_MESSAGE_REQUEST, SendChatMessageRequest) \
    ROW(SEND_CHAT_MESSAGE_RESPONSE, SendChatMessageResponse) \
    ROW(CHAT_ACTION_NOTIFICATION, ChatActionNotification) \
    ROW(SEND_LIFE_REQUEST_REQUEST, SendLifeRequestRequest) \
    ROW(SEND_LIFE_REQUEST_RESPONSE, SendLifeRequestResponse) \
    ROW(HELP_LIFE_REQUEST_REQUEST, HelpLifeRequestRequest) \
    ROW(HELP_LIFE_REQUEST_RESPONSE, HelpLifeRequestResponse) \
    ROW(HELP_LIFE_REQUEST_NOTIFICATION, HelpLifeRequestNotification) \
    ROW(CONSUME_INBOX_REQUEST, ConsumeInboxRequest) \
    ROW(CONSUME_INBOX_RESPONSE, ConsumeInboxResponse)
// clang-format on

namespace Protocol {

// Only the fallback for a class without a row. Each row adds a specialisation with the real
// number, and the tables instantiate `Payload` just for the classes they list, so this 0 isn't
// what `Type` returns for them.
template <class M> constexpr int TypeNumber = 0;

// These members are defined here and not in the header, so other source files can link only
// against the instantiations that the tables produce below. Using them with a message that has no
// row ends in a linker error, not in a wrong number at run time.
template <class M> int Payload<M>::Type() { return TypeNumber<M>; }
// This is protobuf's shared default instance, the same object whose address `PayloadOf` returns
// for this type. It belongs to protobuf, so callers must not delete or change it; `New()` called
// on it creates a message that can be filled.
template <class M> const google::protobuf::Message& Payload<M>::Empty() { return M::default_instance(); }
// The cast isn't checked: `message` must really be an M, or the behaviour is undefined. That holds
// if it was created from the instance that `PayloadOf` returns for this class's number. The result
// refers to the same object and is valid only as long as that is.
template <class M> M& Payload<M>::From(google::protobuf::Message& message) { return static_cast<M&>(message); }

// For ROW(PING_MSG, PingRequestMessage) this sets the class's `TypeNumber` to PING_MSG and then
// instantiates its `Payload`. The order matters: instantiating first would already use the general
// `TypeNumber`, and C++ forbids specialising a template after such a use. A class listed in two
// rows would be specialised twice, which doesn't compile.
#define DEFINE_PAYLOAD(type, M)                     \
    template <> constexpr int TypeNumber<M> = type; \
    template struct Payload<M>;
// Adds the full namespace to both columns, since no using directive is in force where the tables
// are expanded. It also keeps the protocols apart, as both declare names such as UNPARSED_MSG and
// `MessageTypes`.
#define DEFINE_HTTP_PAYLOAD(type, M) DEFINE_PAYLOAD(Tessar::Protobuf::Messages::type, Tessar::Protobuf::Messages::M)
#define DEFINE_SOCKET_PAYLOAD(type, M) \
    DEFINE_PAYLOAD(Tessar::Protobuf::Socket::Messages::type, Tessar::Protobuf::Socket::Messages::M)
// Must stay inside namespace `Protocol` and below the member definitions: specialisations and
// instantiations have to stand in a namespace that encloses their template, and an explicit
// instantiation emits only the members already defined at that point.
HTTP_PAYLOADS(DEFINE_HTTP_PAYLOAD)
SOCKET_PAYLOADS(DEFINE_SOCKET_PAYLOAD)

#define RETURN_EMPTY(type, M) \
    case type: return &M::default_instance();

const google::protobuf::Message* PayloadOf(Tessar::Protobuf::Messages::MessageTypes type) {
    using namespace Tessar::Protobuf::Messages;
    // Has a case for each row of the HTTP table, responses as well as requests. Two rows with the
    // same number would give duplicate case labels and fail to compile, so a number leads to one
    // class at most. A number without a row, such as UNPARSED_MSG, gives null, which the caller
    // must check before using the result.
    switch (type) {
        HTTP_PAYLOADS(RETURN_EMPTY)
        default: return nullptr;
    }
}

// Does the same over the socket table. The enum type of the argument decides which overload runs,
// so a raw integer must first be cast to the enum of the right protocol; the same number may stand
// for different messages in the two.
const google::protobuf::Message* PayloadOf(Tessar::Protobuf::Socket::Messages::MessageTypes type) {
    using namespace Tessar::Protobuf::Socket::Messages;
    switch (type) {
        SOCKET_PAYLOADS(RETURN_EMPTY)
        default: return nullptr;
    }
}

// Relies on the numbering of the HTTP protocol: a request has an odd number and its reply the next
// even one, so a request numbered 7 would be answered by 8. There is no list to extend, but new
// messages must be numbered by this pattern. An even, negative or undeclared number gives
// UNPARSED_MSG.
Tessar::Protobuf::Messages::MessageTypes ReplyTypeOf(Tessar::Protobuf::Messages::MessageTypes request) {
    using namespace Tessar::Protobuf::Messages;
    // In C++ the remainder takes the sign of the dividend, so -3 % 2 is -1 and negative numbers
    // drop out together with the even ones. The validity test is needed as well, because an enum
    // variable can hold a number that no constant declares, and an odd one would otherwise yield a
    // made-up reply type.
    const bool isRequest = request % 2 == 1 && MessageTypes_IsValid(request);
    // The sum itself isn't looked up. SendLogsMessage is the one HTTP request without a response
    // row, so for it a caller can't count on `PayloadOf` finding a message for the result.
    return isRequest ? static_cast<MessageTypes>(request + 1) : UNPARSED_MSG;
}

// Lists the pairs one by one and so assumes nothing about how the socket protocol numbers its
// messages. Responses and the two notifications have no reply and end in the default, like an
// unknown number.
Tessar::Protobuf::Socket::Messages::MessageTypes ReplyTypeOf(Tessar::Protobuf::Socket::Messages::MessageTypes request) {
    using namespace Tessar::Protobuf::Socket::Messages;
    switch (request) {
        case GET_CHAT_STATUS_REQUEST: return GET_CHAT_STATUS_RESPONSE;
        case SEND_CHAT_MESSAGE_REQUEST: return SEND_CHAT_MESSAGE_RESPONSE;
        case SEND_LIFE_REQUEST_REQUEST: return SEND_LIFE_REQUEST_RESPONSE;
        case HELP_LIFE_REQUEST_REQUEST: return HELP_LIFE_REQUEST_RESPONSE;
        case CONSUME_INBOX_REQUEST: return CONSUME_INBOX_RESPONSE;
        // A request that was added to the table but not here also lands in this branch, without a
        // compiler error.
        default: return UNPARSED_MSG;
    }
}

// Several codes share an outcome, so the code can't be recovered from the result; a caller that
// wants to log it must keep it.
RequestOutcome OutcomeOf(Tessar::Protobuf::Messages::ResultCodes code) {
    using namespace Tessar::Protobuf::Messages;
    switch (code) {
        case RESULT_SUCCESS: return RequestOutcome::Success;
        // An unknown user and an invalid token look the same to the caller, which therefore
        // handles both in one way.
        case RESULT_NO_SUCH_USER:
        case RESULT_INVALID_TOKEN: return RequestOutcome::AuthenticationFailure;
        case RESULT_OUT_OF_SYNC: return RequestOutcome::OutOfSync;
        // Takes in the other declared codes as well as numbers that the enum doesn't declare, so a
        // newly added code counts as unexpected until it gets a case of its own.
        default: return RequestOutcome::Unexpected;
    }
}

}  // namespace Protocol
