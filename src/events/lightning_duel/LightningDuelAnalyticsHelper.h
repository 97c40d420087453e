#pragma once

struct LightningDuelMetaEntity;

/// Call these while the opponent service still holds the duel's opponent.
namespace LightningDuelAnalyticsHelper {

void SendEventEnterAnalyticsData(const LightningDuelMetaEntity& meta);
void SendEventResultAnalyticsData(const LightningDuelMetaEntity& meta);
void SendEventRewardClaimAnalyticsData(const LightningDuelMetaEntity& meta, int coins);

}  // namespace LightningDuelAnalyticsHelper
