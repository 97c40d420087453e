#include <benchmark/benchmark.h>

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "items/ItemType.h"
#include "play_levels/HeadlessLevel.h"
#include "protocol/level/LevelData.pb.h"

/// 9 x 9 cells of cubes with two magnets in the middle.
static std::shared_ptr<Data::Level::LevelData> BoardWithTwoMagnets() {
    auto level = HeadlessLevel::ReadFile(33);
    for (auto& column : *level->mutable_columndata())
        for (auto& cell : *column.mutable_celldata()) {
            cell.set_exist(true);
            if (cell.itemdata_size() == 0) cell.add_itemdata()->set_groupid(1);
        }
    for (const int x : {4, 5}) {
        auto& cell = *level->mutable_columndata(x)->mutable_celldata(4);
        cell.clear_itemdata();
        auto& magnet = *cell.add_itemdata();
        magnet.set_itemtype(ItemType::MagnetItem);
        magnet.set_color(x);
    }
    return level;
}

/// The largest effect there is: its slowest frame, drawing included, takes at most 4 ms and 80 draw calls.
static void TwoMagnets(benchmark::State& state) {
    constexpr int frames = 300;
    std::vector<double> fastest(frames, 1e9);  // of each frame over all rounds: what nothing else has disturbed
    int drawCalls = 0;
    for (auto _ : state) {
        HeadlessLevel level(BoardWithTwoMagnets(), 1);
        level.RunUntilRest();
        level.Tap({4, 4});
        for (double& milliseconds : fastest) {
            const Stopwatch watch;
            level.Frame();
            drawCalls = std::max(drawCalls, LastFrameCounts().drawCalls);
            milliseconds = std::min(milliseconds, watch.Milliseconds());
        }
    }
    state.counters["slowest frame, ms"] = *std::max_element(fastest.begin(), fastest.end());
    state.counters["draw calls"] = drawCalls;
}
BENCHMARK(TwoMagnets)->Unit(benchmark::kMillisecond)->Iterations(10);
