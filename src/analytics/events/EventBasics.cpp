/*
 * Supplies the level numbers that the senders share and the last step before the queue, where the
 * payload is written into the event as text.
 */
#include "analytics/events/EventBasics.h"

#include "analytics/pipeline/AnalyticsEventSender.h"
#include "data/inventory/InventoryService.h"
#include "engine/util/Json.h"
#include "events/champions_league/ChampionsLeagueEventService.h"

int TessarAnalytics::GetUserMainLevelNo() {
    return ScopeManager::UserDataScope() ? InventoryService::Instance().CurrentLevel() : 0;
}

int TessarAnalytics::GetUserMainOrChampionsLeagueLevelNo() {
    auto& league = ChampionsLeagueEventService::Instance();
    return league.IsPlayingOrWaitingForClaimChampionsLeague() ? -league.CurrentLevel() : GetUserMainLevelNo();
}

int TessarAnalytics::GetChampionsLeagueRound() { return ChampionsLeagueEventService::Instance().CurrentStage(); }

void TessarAnalytics::Send(AnalyticsEvent event, const Json& payload) {
    // Senders may leave the level out. League level 7 goes out as -7, which keeps it apart from
    // main level 7.
    if (!event.l) event.l = GetUserMainOrChampionsLeagueLevelNo();
    event.data = payload.Dump();
    AnalyticsEventSender::SendEventThreaded(std::move(event));
}
