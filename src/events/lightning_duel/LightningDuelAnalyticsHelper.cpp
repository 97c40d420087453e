#include "events/lightning_duel/LightningDuelAnalyticsHelper.h"

#include "analytics/events/LiveEventEvents.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"

static int GetOpponentId() {
    const auto& opponent = LightningDuelOpponentService::Instance().CurrentOpponent();
    return opponent ? opponent->Id : 0;
}

static int GetOpponentScore() { return LightningDuelOpponentService::Instance().CalculateCurrentProgress(); }

/// 1 for a win, 2 for a loss and 0 for a draw.
static int GetRank(const LightningDuelMetaEntity& meta) {
    const int opponentScore = GetOpponentScore();
    return meta.Progress > opponentScore ? 1 : meta.Progress < opponentScore ? 2 : 0;
}

/// The try count already includes this duel.
static int GetPaidPrice(const LightningDuelMetaEntity& meta) {
    return meta.TryCount < 2 ? 0 : LightningDuelEventService::JoinPrice;
}

void LightningDuelAnalyticsHelper::SendEventEnterAnalyticsData(const LightningDuelMetaEntity& meta) {
    TessarAnalytics::SendLightningDuelEnterData(meta.Id, GetOpponentId(), meta.StartLevel, meta.StartRound,
                                                meta.TryCount, GetPaidPrice(meta));
}

void LightningDuelAnalyticsHelper::SendEventResultAnalyticsData(const LightningDuelMetaEntity& meta) {
    TessarAnalytics::SendLightningDuelResultData(meta.Id, GetRank(meta), GetOpponentId(), meta.StartLevel,
                                                 meta.StartRound, meta.TryCount, meta.Progress, GetOpponentScore());
}

void LightningDuelAnalyticsHelper::SendEventRewardClaimAnalyticsData(const LightningDuelMetaEntity& meta, int coins) {
    TessarAnalytics::SendLightningDuelRewardClaimData(meta.Id, GetRank(meta), meta.StartLevel, meta.StartRound,
                                                      meta.TryCount, coins, GetPaidPrice(meta));
}
