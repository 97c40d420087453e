/*
 * Reports what the player does in the live events: entering, finishing, claiming rewards and
 * choosing quests. Each function names its event, puts the event id into `st1` and adds its own
 * fields to the base data, often through small helpers that wrap one payload in another. What `v`,
 * `st2` and `st3` hold differs from event to event, so they can only be read together with the
 * name. Only the champions league's enter event sets its level; for the others `Send` fills it in.
 * Levels, rounds, stages and quest states that aren't parameters are read at the moment of the
 * call.
 */
#include "analytics/events/LiveEventEvents.h"

#include "analytics/SocialAnalyticsService.h"
#include "analytics/events/EventBasics.h"
#include "analytics/payloads/JsonBaseData.h"
#include "analytics/payloads/JsonRewardPackInfo.h"
#include "analytics/payloads/JsonTeamQuestCardData.h"
#include "data/rewards/RewardData.h"
#include "events/achievements/AchievementDao.h"
#include "events/achievements/AchievementService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/team_quest/TeamQuestAnalyticsHelper.h"
#include "events/team_quest/TeamQuestEventService.h"

using std::to_string;
using Rewards = std::vector<std::shared_ptr<RewardData>>;

// Takes the payload by value and moves it on, so calls can be nested around a temporary.
static Json WithRewards(Json payload, const Rewards& rewards) {
    return With(std::move(payload), {{"rewards", JsonRewardPackInfo::ListOf(rewards)}});
}

// ---- duck race ----

static Json WithDuckRaceTry(Json payload, const std::string& startLevel, const std::string& endLevel, int tryId,
                            int difficulty) {
    // The three race events share these field names, which lets one try be followed from entering
    // to claiming by its `duck_race_try_id`.
    return With(std::move(payload), {{"duck_race_start_level", startLevel},
                                     {"duck_race_end_level", endLevel},
                                     {"duck_race_try_id", tryId},
                                     {"duck_race_difficulty", difficulty}});
}

void TessarAnalytics::SendDuckRaceEnterData(int64_t eventId, const std::vector<int>& competitors,
                                            const std::string& startLevel, const std::string& endLevel, int tryId,
                                            int difficulty) {
    // The competitors are added first, since only this event has them; the fields of the try are
    // then wrapped around that payload.
    Send({.n = "DuckRaceEnter", .v = GetUserMainLevelNo(), .st1 = to_string(eventId)},
         WithDuckRaceTry(With(JsonBaseData::Fields(), {{"competitors", JsonList(competitors)}}), startLevel, endLevel,
                         tryId, difficulty));
}

void TessarAnalytics::SendDuckRaceResultData(int64_t eventId, int rank, const std::string& startLevel,
                                             const std::string& endLevel, int tryId, int difficulty) {
    Send({.n = "DuckRaceResult", .v = GetUserMainLevelNo(), .st1 = to_string(eventId), .st2 = to_string(rank)},
         WithDuckRaceTry(JsonBaseData::Fields(), startLevel, endLevel, tryId, difficulty));
}

void TessarAnalytics::SendDuckRaceRewardClaimData(int64_t eventId, int rank, const std::string& startLevel,
                                                  const std::string& endLevel, int tryId, int difficulty,
                                                  const Rewards& rewardData) {
    // The same fields as the result event, with the rewards added last.
    Send({.n = "DuckRaceRewardClaim", .v = GetUserMainLevelNo(), .st1 = to_string(eventId), .st2 = to_string(rank)},
         WithRewards(WithDuckRaceTry(JsonBaseData::Fields(), startLevel, endLevel, tryId, difficulty), rewardData));
}

// ---- marathon ----

void TessarAnalytics::SendMarathonRewardClaimData(int64_t eventId, int stage, const RewardData* rewardData,
                                                  const std::string& rewardTypeSuffix) {
    // Stays a default `Json` if there is no reward, and the event is sent all the same.
    Json rewards;
    // A reward without contents is reported as itself, in one entry; one that contains three
    // others is reported as those three. A null pointer fails this test as well, so the second
    // branch has to check it again.
    if (rewardData && rewardData->Rewards.empty())
        rewards.Add(JsonRewardPackInfo(*rewardData, rewardTypeSuffix).Serialize());
    else if (rewardData)
        rewards = JsonRewardPackInfo::ListOf(rewardData->Rewards, rewardTypeSuffix);
    Send({.n = "DarovaVodorurClaim", .st1 = to_string(eventId), .st2 = to_string(stage)},
         With(JsonBaseData::Fields(), {{"rewards", rewards}}));
}

// ---- trophy tournament and champions league ----

/// An event about the player's place in a group or team.
static AnalyticsEvent Ranked(const char* name, std::optional<int> value, int64_t eventId, int64_t groupId, int rank) {
    // Fixes the order for the result and claim events: event, group, rank. Team quests pass their
    // team id as the group. An empty `value` leaves `v` unset.
    return {.n = name, .v = value, .st1 = to_string(eventId), .st2 = to_string(groupId), .st3 = to_string(rank)};
}

void TessarAnalytics::SendTrophyTournamentEnterData(int64_t eventId, int64_t groupId) {
    // There is no rank yet on entering, so `st3` stays unset.
    Send({.n = "TrophyTournamentEnter", .st1 = to_string(eventId), .st2 = to_string(groupId)}, JsonBaseData::Fields());
}

void TessarAnalytics::SendTrophyTournamentResultData(int64_t eventId, int64_t groupId, int rank, int progress) {
    Send(Ranked("TrophyTournamentResult", progress, eventId, groupId, rank), JsonBaseData::Fields());
}

void TessarAnalytics::SendTrophyTournamentRewardClaimData(int64_t eventId, int64_t groupId, int rank,
                                                          const Rewards& rewardData) {
    // No progress is passed to this claim, so `v` is left unset, unlike in the claim of the
    // champions league.
    Send(Ranked("TrophyTournamentRewardClaim", std::nullopt, eventId, groupId, rank),
         WithRewards(JsonBaseData::Fields(), rewardData));
}

void TessarAnalytics::SendChampionsLeagueEnterData(int64_t eventId, int64_t groupId) {
    // Read once and used for `l`, `v` and `level_no`, so the three agree. If `l` were left out,
    // `Send` would write minus the league level as soon as the league counts as being played.
    const int mainLevel = GetUserMainLevelNo();
    Send({.n = "CLEnter", .l = mainLevel, .v = mainLevel, .st1 = to_string(eventId), .st2 = to_string(groupId)},
         With(JsonBaseData::Serialize(),
              {{"level_no", mainLevel},
               {"level_mode", "Level"},
               {"cl_max_level", ChampionsLeagueEventService::Instance().CurrentEventStartLevel()}}));
}

void TessarAnalytics::SendChampionsLeagueResultData(int64_t eventId, int64_t groupId, int rank, int progress) {
    Send(Ranked("CLResult", progress, eventId, groupId, rank), JsonBaseData::Fields());
}

void TessarAnalytics::SendChampionsLeagueRewardClaimData(int64_t eventId, int64_t groupId, int rank, int progress,
                                                         const Rewards& rewardData) {
    // Repeats the progress and rank of the result event, so the claim can be read without it.
    Send(Ranked("CLRewardClaim", progress, eventId, groupId, rank), WithRewards(JsonBaseData::Fields(), rewardData));
}

void TessarAnalytics::SendAchievementRewardClaimData(int64_t eventId, AchievementType awardType) {
    AchievementService& achievements = AchievementService::Instance();
    Json inventory = Json::List();
    // Walks the numeric values from the first type to the last, both included. The types must
    // therefore stay contiguous, and a new one is reported only if it lies between these two. Each
    // type needs a stored achievement, because the result of `GetAchievement` is dereferenced
    // unchecked.
    for (int i = int(AchievementType::UltimateChampion); i <= int(AchievementType::LeaveXMoves); ++i) {
        const auto type = AchievementType(i);
        inventory.Add(JsonObject({{"name", EnumName(type)},
                                  {"count", AchievementDao::Instance().GetAchievement(type)->Count},
                                  {"progress", achievements.GetAchievementProcessor(type).GetCurrentProgress()}}));
    }
    // The list above covers all types in the range, while `st2` and `st3` describe only the
    // claimed one. Its stage is the current one at this moment, for example "stage_2", so it
    // matters whether this runs before or after the stage advances.
    Send({.n = "AchievementRewardClaim",
          .v = GetUserMainLevelNo(),
          .st1 = to_string(eventId),
          .st2 = EnumName(awardType),
          .st3 = "stage_" + to_string(achievements.GetAchievementProcessor(awardType).GetCurrentStage())},
         With(JsonBaseData::Fields(), {{"award_inventory", inventory}}));
}

// ---- lightning duel ----

static Json WithFinishedDuel(Json payload, int startLevel, int startRound, int tryCount) {
    // The start values come from the caller, but the end values are read now, so the event has to
    // be sent before the player moves on to another level or round. The main level is used even
    // during a league. This helper stands outside the namespace, which is why the calls are
    // qualified.
    return With(std::move(payload), {{"lightning_duel_start_level", startLevel},
                                     {"lightning_duel_start_round", startRound},
                                     {"lightning_duel_end_level", TessarAnalytics::GetUserMainLevelNo()},
                                     {"lightning_duel_end_round", TessarAnalytics::GetChampionsLeagueRound()},
                                     {"lightning_duel_try_id", tryCount}});
}

void TessarAnalytics::SendLightningDuelEnterData(int64_t eventId, int competitor, int startLevel, int startRound,
                                                 int tryCount, int joinPrice) {
    // `st2` stays unset because it holds the rank in the other two duel events. `st3` is the join
    // price here and in the claim, but the player's score in the result.
    Send({.n = "LightningDuelEnter", .v = GetUserMainLevelNo(), .st1 = to_string(eventId), .st3 = to_string(joinPrice)},
         With(JsonBaseData::Fields(), {{"competitor", competitor},
                                       {"lightning_duel_start_level", startLevel},
                                       {"lightning_duel_start_round", startRound},
                                       {"lightning_duel_try_id", tryCount}}));
}

void TessarAnalytics::SendLightningDuelResultData(int64_t eventId, int rank, int competitor, int startLevel,
                                                  int startRound, int tryCount, int userScore, int opponentScore) {
    // The player's own score is in `st3` and the opponent's in the payload. A tie has rank 0, so
    // `st2` is "0" then and not missing.
    Send({.n = "LightningDuelResult",
          .v = GetUserMainLevelNo(),
          .st1 = to_string(eventId),
          .st2 = to_string(rank),
          .st3 = to_string(userScore)},
         WithFinishedDuel(
             With(JsonBaseData::Fields(), {{"competitor", competitor}, {"competitor_score", opponentScore}}),
             startLevel, startRound, tryCount));
}

void TessarAnalytics::SendLightningDuelRewardClaimData(int64_t eventId, int rank, int startLevel, int startRound,
                                                       int tryCount, int coinAmount, int joinPrice) {
    // The prize is a single amount of coins, so `rewards` is one serialized pack here and doesn't
    // go through `ListOf` as in `WithRewards`.
    Send({.n = "LightningDuelRewardClaim",
          .v = GetUserMainLevelNo(),
          .st1 = to_string(eventId),
          .st2 = to_string(rank),
          .st3 = to_string(joinPrice)},
         With(WithFinishedDuel(JsonBaseData::Fields(), startLevel, startRound, tryCount),
              {{"rewards", JsonRewardPackInfo(RewardType::Coin, coinAmount, false).Serialize()}}));
}

// ---- team quest ----

static int TeamMemberCount() { return SocialAnalyticsService::Instance().GetTeamMemberCount(); }

// Shared by the claim, selection and leaving events, so that a quest has the same form in all
// three.
static Json WithQuest(const JsonTeamQuestCardData& quest) {
    return With(JsonBaseData::Fields(), {{"quest_data", quest.Serialize()}});
}

/// How many slots the team has for each quest, and how many of them are taken.
static Json TeamQuestResultCards() {
    TeamQuestEventService& service = TeamQuestEventService::Instance();
    Json cards = Json::List();
    for (const TeamQuestQuestData& quest : service.TeamQuestModels()) {
        // The model stores the type as a plain value; the cast gives the enum that the service and
        // `EnumName` need.
        const auto type = TeamQuestQuestType(quest.QuestType);
        const std::vector<TeamQuestQuestModel> slots = service.Quests(type);
        // A reserved slot counts as taken before its quest is done. With four slots, one done, one
        // reserved and two in other states, the card reports a `target_amount` of 4 and a
        // `collected_amount` of 2.
        const auto isTaken = [](const TeamQuestQuestModel& slot) {
            return slot.QuestState == TeamQuestQuestState::Reserved || slot.QuestState == TeamQuestQuestState::Done;
        };
        // The size is read before this card is added, so the first card gets index 1. The index in
        // the leaving event counts from 0 instead.
        cards.Add(JsonObject({{"type", EnumName(type)},
                              {"index", int(cards.Size()) + 1},
                              {"goal", quest.Target},
                              {"target_amount", int(slots.size())},
                              {"collected_amount", int(std::ranges::count_if(slots, isTaken))}}));
    }
    return cards;
}

void TessarAnalytics::SendTeamQuestEnter(int64_t eventId, int64_t teamId) {
    // `v` is the size of the team and not a level, as in the result and leaving events.
    Send({.n = "TeamQuestEnter", .v = TeamMemberCount(), .st1 = to_string(eventId), .st2 = to_string(teamId)},
         JsonBaseData::Fields());
}

void TessarAnalytics::SendTeamQuestResult(int64_t eventId, int64_t teamId, int rank,
                                          const std::string& teamChestProgress, int attendantCount) {
    // The team id takes the place of the group id. The cards are built now, so they show the slots
    // as they are when the result is sent.
    Send(Ranked("TeamQuestResult", TeamMemberCount(), eventId, teamId, rank),
         With(JsonBaseData::Fields(), {{"team_chest_progress", teamChestProgress},
                                       {"attendant_count", attendantCount},
                                       {"cardData", TeamQuestResultCards()}}));
}

void TessarAnalytics::SendTeamQuestChestClaim(int64_t eventId, int64_t teamId, int reachedChest) {
    // Neither the team size nor a rank is sent here; the chest reached is found only in the
    // payload.
    Send({.n = "TeamQuestChestClaim", .st1 = to_string(eventId), .st2 = to_string(teamId)},
         With(JsonBaseData::Fields(), {{"quest_claimed_chest", reachedChest}}));
}

void TessarAnalytics::SendTeamQuestQuestClaim(int64_t eventId, int64_t teamId) {
    // The card describes the quest that is active at this moment. Send the claim before the active
    // quest is cleared or replaced, or the card won't be about the claimed one.
    Send({.n = "TeamQuestQuestClaim", .st1 = to_string(eventId), .st2 = to_string(teamId)},
         WithQuest(TeamQuestAnalyticsHelper::GetActiveTeamQuestCardData()));
}

void TessarAnalytics::SendTeamQuestQuestSelected(int64_t eventId, int64_t teamId) {
    // Has to run after the new quest has become the active one, because the selection itself isn't
    // a parameter.
    Send({.n = "TeamQuestQuestSelected", .st1 = to_string(eventId), .st2 = to_string(teamId)},
         WithQuest(TeamQuestAnalyticsHelper::GetActiveTeamQuestCardData()));
}

void TessarAnalytics::SendTeamQuestQuestLeave(int64_t eventId, int64_t teamId, int operation,
                                              TeamQuestQuestType activeType, int index, int goal, int currentProgress,
                                              int rewardAmount) {
    // The quest's values come from the caller, so this event doesn't depend on the quest still
    // being active. The braces fill the card by position: type, index, goal, progress, reward. The
    // last four are all `int`, so the compiler wouldn't notice if two were swapped.
    Send({.n = "TeamQuestQuestLeave",
          .v = TeamMemberCount(),
          .st1 = to_string(eventId),
          .st2 = to_string(teamId),
          .st3 = to_string(operation)},
         WithQuest({EnumName(activeType), index, goal, currentProgress, rewardAmount}));
}
