#pragma once

#include "data/rewards/RewardData.h"

struct TrophyTournamentMetaEntity;

namespace TrophyTournamentAnalyticsHelper {

void SendEventEnterAnalyticsData(const TrophyTournamentMetaEntity& meta);
/// Sent once per tournament, also across restarts.
void SendEventResultAnalyticsData(const TrophyTournamentMetaEntity& meta);
void SendEventRewardClaimAnalyticsData(const TrophyTournamentMetaEntity& meta, const RewardList& rewards);

}  // namespace TrophyTournamentAnalyticsHelper
