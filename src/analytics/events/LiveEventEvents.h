#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct RewardData;
enum class AchievementType;
enum class TeamQuestQuestType;

// The event services decide when to send these, and that each is sent only once.
namespace TessarAnalytics {

void SendDuckRaceEnterData(int64_t eventId, const std::vector<int>& competitors, const std::string& startLevel,
                           const std::string& endLevel, int tryId, int difficulty);
void SendDuckRaceResultData(int64_t eventId, int rank, const std::string& startLevel, const std::string& endLevel,
                            int tryId, int difficulty);
void SendDuckRaceRewardClaimData(int64_t eventId, int rank, const std::string& startLevel, const std::string& endLevel,
                                 int tryId, int difficulty, const std::vector<std::shared_ptr<RewardData>>& rewardData);

/// Reports the contents of a chest or box, or else the reward itself. `rewardData` may be null.
void SendMarathonRewardClaimData(int64_t eventId, int stage, const RewardData* rewardData,
                                 const std::string& rewardTypeSuffix = "");

void SendTrophyTournamentEnterData(int64_t eventId, int64_t groupId);
void SendTrophyTournamentResultData(int64_t eventId, int64_t groupId, int rank, int progress);
void SendTrophyTournamentRewardClaimData(int64_t eventId, int64_t groupId, int rank,
                                         const std::vector<std::shared_ptr<RewardData>>& rewardData);

void SendChampionsLeagueEnterData(int64_t eventId, int64_t groupId);
void SendChampionsLeagueResultData(int64_t eventId, int64_t groupId, int rank, int progress);
void SendChampionsLeagueRewardClaimData(int64_t eventId, int64_t groupId, int rank, int progress,
                                        const std::vector<std::shared_ptr<RewardData>>& rewardData);
/// `eventId` is the current event of the champions league.
void SendAchievementRewardClaimData(int64_t eventId, AchievementType awardType);

void SendLightningDuelEnterData(int64_t eventId, int competitor, int startLevel, int startRound, int tryCount,
                                int joinPrice);
/// `rank` is 1 for a win, 2 for a loss and 0 for a tie.
void SendLightningDuelResultData(int64_t eventId, int rank, int competitor, int startLevel, int startRound,
                                 int tryCount, int userScore, int opponentScore);
void SendLightningDuelRewardClaimData(int64_t eventId, int rank, int startLevel, int startRound, int tryCount,
                                      int coinAmount, int joinPrice);

void SendTeamQuestEnter(int64_t eventId, int64_t teamId);
void SendTeamQuestResult(int64_t eventId, int64_t teamId, int rank, const std::string& teamChestProgress,
                         int attendantCount);
void SendTeamQuestChestClaim(int64_t eventId, int64_t teamId, int reachedChest);
void SendTeamQuestQuestClaim(int64_t eventId, int64_t teamId);
void SendTeamQuestQuestSelected(int64_t eventId, int64_t teamId);
/// `operation` is 0 for cancelling and 1 for switching. `index` counts from 0, and is -1 for an unlisted quest.
void SendTeamQuestQuestLeave(int64_t eventId, int64_t teamId, int operation, TeamQuestQuestType activeType, int index,
                             int goal, int currentProgress, int rewardAmount);

}  // namespace TessarAnalytics
