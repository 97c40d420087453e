/*
 * Times five analytics calls, each in a game of its own. Analytics starts the game, lets five
 * seconds pass, calls the given function in the timed loop and has the remaining events consumed
 * afterwards. The functions take no arguments because the benchmark accepts a plain function
 * pointer.
 */
#include <benchmark/benchmark.h>

#include "analytics/LevelStatistics.h"
#include "analytics/TessarAnalytics.h"
#include "analytics/events/EconomyEvents.h"
#include "analytics/pipeline/AnalyticsEventSender.h"
#include "board/Level.h"
#include "engine/test/TestEngine.h"
#include "game/StudioGame.h"

/// What `send` costs the main thread in a running level, while the sender thread works.
static void Analytics(benchmark::State& state, void (*send)()) {
    // Declared before the engine, which holds a pointer to it and is destroyed first.
    StudioGame game(20);
    TestEngine engine({.game = &game});
    engine.StepSeconds(5);
    for (auto _ : state) send();
    // Comes after the loop, so this work isn't part of the measured time.
    AnalyticsEventSender::ConsumeEventsInstantly();
}

static void SendUserFlow() { TessarAnalytics::UserFlowData("GamePlayScene", "LevelWon", "LevelWonDialog"); }
static void SendInventoryChange() { TessarAnalytics::InventoryChangedData("HammerUse", "hammer", "-1"); }
static void SendLevelStart() { LevelStatistics::Instance().SendLevelStart(); }
static void SendLevelEnd() { LevelStatistics::Instance().SendLevelEnd(LevelEndReason::Win); }

// The fixed count limits how many events one run produces.
BENCHMARK_CAPTURE(Analytics, UserFlow, SendUserFlow)->Iterations(2000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Analytics, CacheInventory, PurchaseData::CacheCurrentInventory)
    ->Iterations(2000)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Analytics, InventoryChange, SendInventoryChange)->Iterations(2000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Analytics, LevelStart, SendLevelStart)->Iterations(2000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Analytics, LevelEnd, SendLevelEnd)->Iterations(2000)->Unit(benchmark::kMicrosecond);
