#pragma once

#include "analytics/pipeline/AnalyticsEvent.h"

class Json;

/// The event catalogue. Every operation reads the current state, writes the payload and queues the event; call them on
/// the main thread.
namespace TessarAnalytics {

/// Returns 0 until the player's database is open.
int GetUserMainLevelNo();
/// Returns minus the league's level while the champions league is played or waits for its claim.
int GetUserMainOrChampionsLeagueLevelNo();
int GetChampionsLeagueRound();

/// Queues the event with that payload. Without a level, it gets `GetUserMainOrChampionsLeagueLevelNo`.
void Send(AnalyticsEvent event, const Json& payload);

}  // namespace TessarAnalytics
