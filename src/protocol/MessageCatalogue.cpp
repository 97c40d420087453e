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

namespace Protocol {
namespace {

template <class M> const google::protobuf::Message* Empty() { return &M::default_instance(); }

}  // namespace

const google::protobuf::Message* PayloadOf(Tessar::Protobuf::Messages::MessageTypes type) {
    using namespace Tessar::Protobuf::Messages;
    switch (type) {
        case PING_MSG: return Empty<PingRequestMessage>();
        case PING_RESPONSE_MSG: return Empty<PingResponseMessage>();
        case LOGIN_MSG: return Empty<LoginRequestMessage>();
        case LOGIN_RESPONSE_MSG: return Empty<LoginResponseMessage>();
        case SYNC_INVENTORY_MSG: return Empty<SyncInventoryMessage>();
        case SYNC_INVENTORY_RESPONSE_MSG: return Empty<SyncInventoryResponseMessage>();
        case SYNC_FULL_MSG: return Empty<SyncFullMessage>();
        case SYNC_FULL_RESPONSE_MSG: return Empty<SyncFullResponseMessage>();
        case SEND_LOGS_MSG: return Empty<SendLogsMessage>();
        case PARTY_INFO_MSG: return Empty<PartyInfoMessage>();
        case PARTY_INFO_RESPONSE_MSG: return Empty<PartyInfoResponseMessage>();
        case SET_PUZZLE_STATE_MSG: return Empty<SetPuzzleStateMessage>();
        case SET_PUZZLE_STATE_RESPONSE_MSG: return Empty<SetPuzzleStateResponseMessage>();
        case VALIDATE_PAYMENT_MSG: return Empty<ValidatePaymentMessage>();
        case VALIDATE_PAYMENT_RESPONSE_MSG: return Empty<ValidatePaymentResponseMessage>();
        case SET_COIN_PARTY_STATE_MSG: return Empty<SetCoinPartyStateMessage>();
        case SET_COIN_PARTY_STATE_RESPONSE_MSG: return Empty<SetCoinPartyStateResponseMessage>();
        case EVENT_INFO_MSG: return Empty<EventInfoMessage>();
        case EVENT_INFO_RESPONSE_MSG: return Empty<EventInfoResponseMessage>();
        case SET_NICKNAME_MSG: return Empty<SetNicknameMessage>();
        case SET_NICKNAME_RESPONSE_MSG: return Empty<SetNicknameResponseMessage>();
        case DUCK_RACE_INFO_MSG: return Empty<DuckRaceInfoMessage>();
        case DUCK_RACE_INFO_RESPONSE_MSG: return Empty<DuckRaceInfoResponseMessage>();
        case JOIN_DUCK_RACE_MSG: return Empty<JoinDuckRaceMessage>();
        case JOIN_DUCK_RACE_RESPONSE_MSG: return Empty<JoinDuckRaceResponseMessage>();
        case SET_DUCK_RACE_STATE_MSG: return Empty<SetDuckRaceStateMessage>();
        case SET_DUCK_RACE_STATE_RESPONSE_MSG: return Empty<SetDuckRaceStateResponseMessage>();
        case MARATHON_INFO_MSG: return Empty<MarathonInfoMessage>();
        case MARATHON_INFO_RESPONSE_MSG: return Empty<MarathonInfoResponseMessage>();
        case SYNC_MARATHON_PROGRESS_MSG: return Empty<SyncMarathonProgressMessage>();
        case SYNC_MARATHON_PROGRESS_RESPONSE_MSG: return Empty<SyncMarathonProgressResponseMessage>();
        case SET_REFLEX_PARTY_STATE_MSG: return Empty<SetReflexPartyStateMessage>();
        case SET_REFLEX_PARTY_STATE_RESPONSE_MSG: return Empty<SetReflexPartyStateResponseMessage>();
        case SET_LABYRINTH_PARTY_STATE_MSG: return Empty<SetLabyrinthPartyStateMessage>();
        case SET_LABYRINTH_PARTY_STATE_RESPONSE_MSG: return Empty<SetLabyrinthPartyStateResponseMessage>();
        case DAILY_BONUS_INFO_MSG: return Empty<DailyBonusInfoMessage>();
        case DAILY_BONUS_INFO_RESPONSE_MSG: return Empty<DailyBonusInfoResponseMessage>();
        case TROPHY_TOURNAMENT_INFO_MSG: return Empty<TrophyTournamentInfoMessage>();
        case TROPHY_TOURNAMENT_INFO_RESPONSE_MSG: return Empty<TrophyTournamentInfoResponseMessage>();
        case SYNC_TROPHY_TOURNAMENT_PROGRESS_MSG: return Empty<SyncTrophyTournamentProgressMessage>();
        case SYNC_TROPHY_TOURNAMENT_PROGRESS_RESPONSE_MSG: return Empty<SyncTrophyTournamentProgressResponseMessage>();
        case SYNC_TROPHY_TOURNAMENT_CLAIMED_MSG: return Empty<SyncTrophyTournamentClaimedMessage>();
        case SYNC_TROPHY_TOURNAMENT_CLAIMED_RESPONSE_MSG: return Empty<SyncTrophyTournamentClaimedResponseMessage>();
        case GET_CHAMPIONS_LEAGUE_INFO_MESSAGE: return Empty<GetChampionsLeagueInfoMessage>();
        case GET_CHAMPIONS_LEAGUE_INFO_RESPONSE_MESSAGE: return Empty<GetChampionsLeagueInfoResponseMessage>();
        case JOIN_CHAMPIONS_LEAGUE_MESSAGE: return Empty<JoinChampionsLeagueMessage>();
        case JOIN_CHAMPIONS_LEAGUE_RESPONSE_MESSAGE: return Empty<JoinChampionsLeagueResponseMessage>();
        case SYNC_CHAMPIONS_LEAGUE_PROGRESS_MESSAGE: return Empty<SyncChampionsLeagueProgressMessage>();
        case SYNC_CHAMPIONS_LEAGUE_PROGRESS_RESPONSE_MESSAGE:
            return Empty<SyncChampionsLeagueProgressResponseMessage>();
        case SYNC_CHAMPIONS_LEAGUE_CLAIMED_MESSAGE: return Empty<SyncChampionsLeagueClaimedMessage>();
        case SYNC_CHAMPIONS_LEAGUE_CLAIMED_RESPONSE_MESSAGE: return Empty<SyncChampionsLeagueClaimedResponseMessage>();
        case SYNC_ACHIEVEMENTS_MESSAGE: return Empty<SyncAchievementsMessage>();
        case SYNC_ACHIEVEMENTS_RESPONSE_MESSAGE: return Empty<SyncAchievementsResponseMessage>();
        case GET_ACHIEVEMENTS_MESSAGE: return Empty<GetAchievementsMessage>();
        case GET_ACHIEVEMENTS_RESPONSE_MESSAGE: return Empty<GetAchievementsResponseMessage>();
        case JOIN_LIGHTNING_DUEL_MSG: return Empty<JoinLightningDuelMessage>();
        case JOIN_LIGHTNING_DUEL_RESPONSE_MSG: return Empty<JoinLightningDuelResponseMessage>();
        case GET_LIGHTNING_DUEL_INFO_MSG: return Empty<GetLightningDuelInfoMessage>();
        case GET_LIGHTNING_DUEL_INFO_RESPONSE_MSG: return Empty<GetLightningDuelInfoResponseMessage>();
        case SYNC_LIGHTNING_DUEL_PROGRESS_MSG: return Empty<SyncLightningDuelProgressMessage>();
        case SYNC_LIGHTNING_DUEL_PROGRESS_RESPONSE_MSG: return Empty<SyncLightningDuelProgressResponseMessage>();
        case SET_AVATAR_MSG: return Empty<SetAvatarMessage>();
        case SET_AVATAR_RESPONSE_MSG: return Empty<SetAvatarResponseMessage>();
        case GET_TEAM_QUEST_INFO_MSG: return Empty<GetTeamQuestInfoMessage>();
        case GET_TEAM_QUEST_INFO_RESPONSE_MSG: return Empty<GetTeamQuestInfoResponseMessage>();
        case JOIN_TEAM_QUEST_MSG: return Empty<JoinTeamQuestMessage>();
        case JOIN_TEAM_QUEST_RESPONSE_MSG: return Empty<JoinTeamQuestResponseMessage>();
        case SYNC_TEAM_QUEST_ACTIVE_QUEST_MSG: return Empty<SyncTeamQuestActiveQuestMessage>();
        case SYNC_TEAM_QUEST_ACTIVE_QUEST_RESPONSE_MSG: return Empty<SyncTeamQuestActiveQuestResponseMessage>();
        case SYNC_TEAM_QUEST_TEAM_REWARD_CLAIM_MSG: return Empty<SyncTeamQuestTeamRewardClaimMessage>();
        case SYNC_TEAM_QUEST_TEAM_REWARD_CLAIM_RESPONSE_MSG:
            return Empty<SyncTeamQuestTeamRewardClaimResponseMessage>();
        case GET_LEADERBOARD_MSG: return Empty<GetLeaderboardMessage>();
        case GET_LEADERBOARD_RESPONSE_MSG: return Empty<GetLeaderboardResponseMessage>();
        case GET_LEVEL_MOVE_SEGMENTATION_RULES_MSG: return Empty<GetLevelMoveSegmentationRulesMessage>();
        case GET_LEVEL_MOVE_SEGMENTATION_RULES_RESPONSE_MSG:
            return Empty<GetLevelMoveSegmentationRulesResponseMessage>();
        case REPORT_CHAT_MESSAGE_MSG: return Empty<ReportChatMessageMessage>();
        case REPORT_CHAT_MESSAGE_RESPONSE_MSG: return Empty<ReportChatMessageResponseMessage>();
        case GET_SOCIAL_INFO_MSG: return Empty<GetSocialInfoMessage>();
        case GET_SOCIAL_INFO_RESPONSE_MSG: return Empty<GetSocialInfoResponseMessage>();
        case CREATE_TEAM_MSG: return Empty<CreateTeamMessage>();
        case CREATE_TEAM_RESPONSE_MSG: return Empty<CreateTeamResponseMessage>();
        case GET_TEAM_SUGGESTION_MSG: return Empty<GetTeamSuggestionMessage>();
        case GET_TEAM_SUGGESTION_RESPONSE_MSG: return Empty<GetTeamSuggestionResponseMessage>();
        case SEARCH_TEAM_MSG: return Empty<SearchTeamMessage>();
        case SEARCH_TEAM_RESPONSE_MSG: return Empty<SearchTeamResponseMessage>();
        case GET_TEAM_INFO_MSG: return Empty<GetTeamInfoMessage>();
        case GET_TEAM_INFO_RESPONSE_MSG: return Empty<GetTeamInfoResponseMessage>();
        case JOIN_TEAM_INFO_MSG: return Empty<JoinTeamMessage>();
        case JOIN_TEAM_INFO_RESPONSE_MSG: return Empty<JoinTeamResponseMessage>();
        case LEAVE_TEAM_INFO_MSG: return Empty<LeaveTeamMessage>();
        case LEAVE_TEAM_INFO_RESPONSE_MSG: return Empty<LeaveTeamResponseMessage>();
        case UPDATE_TEAM_INFO_MSG: return Empty<UpdateTeamMessage>();
        case UPDATE_TEAM_INFO_RESPONSE_MSG: return Empty<UpdateTeamResponseMessage>();
        case KICK_FROM_TEAM_MSG: return Empty<KickFromTeamMessage>();
        case KICK_FROM_TEAM_RESPONSE_MSG: return Empty<KickFromTeamResponseMessage>();
        default: return nullptr;
    }
}

const google::protobuf::Message* PayloadOf(Tessar::Protobuf::Socket::Messages::MessageTypes type) {
    using namespace Tessar::Protobuf::Socket::Messages;
    switch (type) {
        case GET_CHAT_STATUS_REQUEST: return Empty<GetChatStatusRequest>();
        case GET_CHAT_STATUS_RESPONSE: return Empty<GetChatStatusResponse>();
        case SEND_CHAT_MESSAGE_REQUEST: return Empty<SendChatMessageRequest>();
        case SEND_CHAT_MESSAGE_RESPONSE: return Empty<SendChatMessageResponse>();
        case CHAT_ACTION_NOTIFICATION: return Empty<ChatActionNotification>();
        case SEND_LIFE_REQUEST_REQUEST: return Empty<SendLifeRequestRequest>();
        case SEND_LIFE_REQUEST_RESPONSE: return Empty<SendLifeRequestResponse>();
        case HELP_LIFE_REQUEST_REQUEST: return Empty<HelpLifeRequestRequest>();
        case HELP_LIFE_REQUEST_RESPONSE: return Empty<HelpLifeRequestResponse>();
        case HELP_LIFE_REQUEST_NOTIFICATION: return Empty<HelpLifeRequestNotification>();
        case CONSUME_INBOX_REQUEST: return Empty<ConsumeInboxRequest>();
        case CONSUME_INBOX_RESPONSE: return Empty<ConsumeInboxResponse>();
        default: return nullptr;
    }
}

Tessar::Protobuf::Messages::MessageTypes ReplyTypeOf(Tessar::Protobuf::Messages::MessageTypes request) {
    using namespace Tessar::Protobuf::Messages;
    const bool isRequest = request % 2 == 1 && MessageTypes_IsValid(request);
    return isRequest ? static_cast<MessageTypes>(request + 1) : UNPARSED_MSG;
}

Tessar::Protobuf::Socket::Messages::MessageTypes ReplyTypeOf(Tessar::Protobuf::Socket::Messages::MessageTypes request) {
    using namespace Tessar::Protobuf::Socket::Messages;
    switch (request) {
        case GET_CHAT_STATUS_REQUEST: return GET_CHAT_STATUS_RESPONSE;
        case SEND_CHAT_MESSAGE_REQUEST: return SEND_CHAT_MESSAGE_RESPONSE;
        case SEND_LIFE_REQUEST_REQUEST: return SEND_LIFE_REQUEST_RESPONSE;
        case HELP_LIFE_REQUEST_REQUEST: return HELP_LIFE_REQUEST_RESPONSE;
        case CONSUME_INBOX_REQUEST: return CONSUME_INBOX_RESPONSE;
        default: return UNPARSED_MSG;
    }
}

RequestOutcome OutcomeOf(Tessar::Protobuf::Messages::ResultCodes code) {
    using namespace Tessar::Protobuf::Messages;
    switch (code) {
        case RESULT_SUCCESS: return RequestOutcome::Success;
        case RESULT_NO_SUCH_USER:
        case RESULT_INVALID_TOKEN: return RequestOutcome::AuthenticationFailure;
        case RESULT_OUT_OF_SYNC: return RequestOutcome::OutOfSync;
        default: return RequestOutcome::Unexpected;
    }
}

}  // namespace Protocol
