#pragma once

#include "data/rewards/RewardData.h"
#include "events/champions_league/ChampionsLeagueMetaDao.h"

/// Reports the end of a league from its final standings.
class ChampionsLeagueAnalyticsHelper {
public:
    using InfoMeta = ChampionsLeagueMetaEntity::InfoMeta;

    /// Sends one report per event, also across restarts.
    static void SendEventRewardResultAnalyticsData(const InfoMeta& info);
    static void SendEventRewardClaimAnalyticsData(const InfoMeta& info, const RewardList& rewards);
};
