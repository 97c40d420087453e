#include <benchmark/benchmark.h>

#include "../../tests/data/KilledPlayer.h"

/// Kills the game process of 200 players in mid-play. Any lost data is an error.
static void KillPlayers(benchmark::State& state) {
    for (auto _ : state)
        for (unsigned i = 0; i < 200; ++i)
            if (const std::string problem = KilledPlayer::PlayAndKill({"--benchmark_filter=PlayUntilKilled"}, i);
                !problem.empty())
                return state.SkipWithError(problem.c_str());
}
BENCHMARK(KillPlayers)->Iterations(1)->Unit(benchmark::kSecond);

/// Runs in a process of its own, until that is killed.
static void PlayUntilKilled(benchmark::State& state) {
    KilledPlayer::Play();
    for (auto _ : state) {
    }
}
BENCHMARK(PlayUntilKilled)->Iterations(1);

/// 10,000 changes, with the settings the game ships with. At most 0.2 ms each, on average.
static void ChangeInventory(benchmark::State& state) {
    constexpr int changes = 10'000;
    TestEngine engine;
    KilledPlayer::Start();
    InventoryService& inventory = InventoryService::Instance();
    for (auto _ : state) {
        const Stopwatch watch;
        for (int i = 0; i < changes; ++i)
            inventory.AddItemAmount(i % 2 ? InventoryType::Coin : InventoryType::Hammer, 1, {.forced = true});
        const double milliseconds = watch.Milliseconds() / changes;
        state.counters["ms_each"] = milliseconds;
        if (milliseconds > 0.2) state.SkipWithError("too slow");
    }
}
BENCHMARK(ChangeInventory)->Iterations(1)->Unit(benchmark::kMillisecond);
