/*
 * Measures the board without graphics: frames in full fall, frames at rest, whole levels, and
 * random play that looks for faults. The first two share FullBoard, and the program's operator new
 * is replaced so that the benchmark at rest can count allocations. The last one is a check more
 * than a timing, and reports an error if any run goes wrong.
 */
#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <new>

#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "items/ItemBase.h"
#include "play_levels/AllCores.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/RandomPlayer.h"
#include "play_levels/SimplePlayer.h"
#include "protocol/level/LevelData.pb.h"

// Counts for the whole program and all threads, so readers compare two values rather than use one.
// Relaxed order is enough for a mere count.
static std::atomic<uint64_t> Allocations;

// Ordinary array new ends up here too; direct calls of malloc are not counted. Memory comes from
// malloc, so both deletes below must use free.
void* operator new(size_t size) {
    Allocations.fetch_add(1, std::memory_order_relaxed);
    if (void* const memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

/// A 9 x 9 board of cubes whose goals are never met.
static std::shared_ptr<Data::Level::LevelData> FullBoard() {
    auto level = HeadlessLevel::ReadFile(33);
    for (auto& column : *level->mutable_columndata())
        for (auto& cell : *column.mutable_celldata()) {
            cell.set_exist(true);
            // Only empty cells are filled; items that the level file already places stay.
            if (cell.itemdata_size() == 0) cell.add_itemdata()->set_groupid(1);
        }
    for (auto& goal : *level->mutable_goaldata()) goal.set_amount(1'000'000);
    return level;
}

/// A frame while 81 cubes come down: at most 0.25 ms.
static void BoardInFullFall(benchmark::State& state) {
    HeadlessLevel level(FullBoard(), 1);
    double falling = 0;
    for (auto _ : state) {
        // Once everything has landed, all items are removed and two untimed frames start the next
        // fall. The loop relies on every existing cell holding an item when the board is at rest.
        if (level.IsAtRest()) {
            state.PauseTiming();
            for (Cell* const cell : level.Grid().ExistingCells) cell->LogicalItem()->Remove();
            level.Frame();
            level.Frame();
            state.ResumeTiming();
        }
        level.Frame();
        // Empty cells add 0. The average per frame shows how much was really falling, which the
        // time alone doesn't tell.
        for (Cell* const cell : level.Grid().ExistingCells)
            falling += cell->LogicalItem() && cell->LogicalItem()->ItemFall->IsFalling();
    }
    state.counters["falling"] = benchmark::Counter(falling, benchmark::Counter::kAvgIterations);
}
BENCHMARK(BoardInFullFall)->Unit(benchmark::kMillisecond);

/// Nothing may be allocated.
static void BoardAtRest(benchmark::State& state) {
    HeadlessLevel level(FullBoard(), 1);
    for (int i = 0; i < 600; ++i) level.Frame();  // idle animations have begun
    // Read after the warm-up, so building the level doesn't count. A result of 0.5 would mean one
    // allocation in every second frame.
    const uint64_t before = Allocations;
    for (auto _ : state) level.Frame();
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(BoardAtRest)->Unit(benchmark::kMillisecond);

/// A whole level must run at least 100 times faster than real time.
static void WholeGame(benchmark::State& state) {
    double onTheClock = 0;
    uint32_t seed = 0;
    for (auto _ : state) {
        // Level and player share a seed that starts at 1 and rises, so passes differ but a run can
        // be repeated.
        HeadlessLevel level(33, ++seed);
        SimplePlayer player(seed);
        const float start = Time::Game();
        while (level.RunUntilRest() && !level.IsOver()) {
            // Without a move to make, one frame is run so that the game still advances.
            if (const auto move = player.ChooseMove(level.Grid()))
                level.Tap(*move);
            else
                level.Frame();
        }
        onTheClock += Time::Game() - start;
    }
    // Game seconds divided by measured seconds: 100 s played in 1 s give 100.
    state.counters["times faster"] = benchmark::Counter(onTheClock, benchmark::Counter::kIsRate);
}
BENCHMARK(WholeGame)->Unit(benchmark::kMillisecond);

/// 100,000 moves by a random player, on all cores: on the levels of the game and on boards nobody would
/// author.
static void BoardNeverLocksUp(benchmark::State& state) {
    // A flat array without pointers, so a result can be copied as bytes. Longer fault texts are
    // cut to 999 characters.
    struct Outcome {
        char faults[1000];
    };
    constexpr int runs = 1000, moves = 100;
    for (auto _ : state) {
        // Jobs count from 0, seeds from 1 to 1000.
        const auto outcomes = OnAllCores<Outcome>(runs, [](int job) {
            Outcome outcome{};
            std::snprintf(outcome.faults, sizeof outcome.faults, "%s",
                          RandomPlayer::PlayAnything(uint32_t(job + 1), moves).c_str());
            return outcome;
        });
        // Runs without an outcome count as crashed: 997 outcomes give 3. Faults reported by the
        // others are added below.
        int bad = runs - int(outcomes.size());
        if (bad) std::fprintf(stderr, "%d runs ended in a crash\n", bad);
        for (const Outcome& outcome : outcomes) {
            if (!*outcome.faults) continue;
            ++bad;
            std::fprintf(stderr, "%s\n", outcome.faults);
        }
        if (bad) return state.SkipWithError("the board is not sound");
    }
}
BENCHMARK(BoardNeverLocksUp)->Unit(benchmark::kSecond)->Iterations(1);
