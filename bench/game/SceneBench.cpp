#include <benchmark/benchmark.h>

#include <ctime>
#include <numeric>

#include "app/StudioGame.h"
#include "app/scene/SceneManager.h"
#include "board/Cell.h"
#include "board/Grid.h"
#include "board/Level.h"
#include "board/LevelDataService.h"
#include "board/MatchGroup.h"
#include "board/MatchService.h"
#include "board/StateService.h"
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/test/TestEngine.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "protocol/level/LevelData.pb.h"

namespace {

using SceneEnum = SceneManager::SceneEnum;

double ThreadMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

/// The whole game without a window: each frame is updated, sorted and cut into draw calls, and its vertices are filled.
class RunningGame {
public:
    explicit RunningGame(int firstLevel, bool graphics = false)
        : _game(firstLevel), _engine({.graphics = graphics, .width = graphics ? 72 : 1080, .height = graphics ? 128 : 1920, .game = &_game}) {}

    bool WaitFor(SceneEnum scene) {
        return _engine.StepUntil([&] {
            const SceneManager* const scenes = SceneManager::Find();
            return scenes && scenes->ActiveSceneEnum == scene && !scenes->SceneChangeInProgress();
        });
    }
    void Tap(const ItemBase& item) {
        const Vec2 place = item.Object()->Position().XY();
        _engine.Touch(place, TouchPhase::Began);
        _engine.Touch(place, TouchPhase::Ended);
    }
    /// The largest group there is.
    void PlayMove() {
        std::shared_ptr<MatchGroup> best;
        for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
            if (!cell->CurrentItem() || cell->CurrentItem()->MatchType == MatchType::None) continue;
            const auto group = MatchService::Instance().GetMatchGroup(*cell);
            if (group && (!best || group->MatchItems.size() > best->MatchItems.size())) best = group;
        }
        if (best) Tap(*best->MatchItems.front());
    }
    TestEngine& Engine() { return _engine; }

private:
    StudioGame _game;
    TestEngine _engine;
};

/// Equal seeds give equal frames: the quickest run of each frame is what it takes when nothing else disturbs it.
class FrameTimes {
public:
    void Begin() { _next = 0; }
    void Step(TestEngine& engine) {
        const double start = ThreadMilliseconds();
        engine.Step();
        const RenderCounts& counts = LastFrameCounts();
        const double time = ThreadMilliseconds() - start;
        if (_next == _times.size()) _times.push_back(time);
        _times[_next] = std::min(_times[_next], time);
        ++_next;
        _calls = std::max(_calls, counts.drawCalls);
        _quads = std::max(_quads, counts.quads);
    }
    void Report(benchmark::State& state, double target) const {
        state.counters["slowest_ms"] = *std::max_element(_times.begin(), _times.end());
        state.counters["mean_ms"] = std::accumulate(_times.begin(), _times.end(), 0.0) / double(_times.size());
        state.counters["target_ms"] = target;
        state.counters["calls"] = _calls;
        state.counters["target_calls"] = 80;
        state.counters["quads"] = _quads;
    }

private:
    std::vector<double> _times;
    size_t _next = 0;
    int _calls = 0, _quads = 0;
};

constexpr int Runs = 5;

}  // namespace

static void HomeScene(benchmark::State& state) {
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game(-1);
        if (!game.WaitFor(SceneEnum::MainScene)) return state.SkipWithError("no home scene");
        times.Begin();
        for (int i = 0; i < 600; ++i) times.Step(game.Engine());
    }
    times.Report(state, 2);
}
BENCHMARK(HomeScene)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// One move after the other, special items among them.
static void LevelInPlay(benchmark::State& state) {
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game(33);
        if (!game.WaitFor(SceneEnum::GamePlayScene)) return state.SkipWithError("no level");
        times.Begin();
        for (int i = 0; i < 900; ++i) {
            if (!StateService::Instance().IsAnyLockActive()) game.PlayMove();
            times.Step(game.Engine());
        }
    }
    times.Report(state, 2);
}
BENCHMARK(LevelInPlay)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// The largest effect there is, on 9 x 9 cubes.
static void TwoMagnetsInScene(benchmark::State& state) {
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game(-1);
        if (!game.WaitFor(SceneEnum::MainScene)) return state.SkipWithError("no home scene");
        LevelDataService& levels = LevelDataService::Instance();
        levels.SetSelectedLevel(33, LevelType::Main);
        const auto level = std::make_shared<Data::Level::LevelData>(*levels.SelectedLevelData());
        for (auto& column : *level->mutable_columndata())
            for (auto& cell : *column.mutable_celldata()) {
                cell.set_exist(true);
                if (cell.itemdata_size() == 0) cell.add_itemdata()->set_groupid(1);
            }
        for (const int x : {4, 5}) {
            auto& magnet = *level->mutable_columndata(x)->mutable_celldata(4)->mutable_itemdata(0);
            magnet.Clear();
            magnet.set_itemtype(ItemType::MagnetItem);
            magnet.set_color(x - 3);
        }
        levels.SetSelectedLevelData(level);
        SceneManager::Instance().OpenGameplayScene();
        if (!game.WaitFor(SceneEnum::GamePlayScene)) return state.SkipWithError("no level");
        game.Engine().StepSeconds(3);
        game.Tap(*Level::Instance().Grid->Item(4, 4)->LogicalItem());
        times.Begin();
        for (int i = 0; i < 360; ++i) times.Step(game.Engine());
    }
    times.Report(state, 4);
}
BENCHMARK(TwoMagnetsInScene)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// From home to a level's first picture: closing the one, building the other, bringing its pictures to the graphics card.
static void OpenLevel(benchmark::State& state) {
    double quickest = 1e9;
    for (auto _ : state) {
        RunningGame game(-1, true);
        if (!game.WaitFor(SceneEnum::MainScene)) return state.SkipWithError("no home scene");
        LevelDataService::Instance().SetSelectedLevel(33, LevelType::Main);
        const double start = ThreadMilliseconds();
        SceneManager::Instance().OpenGameplayScene();
        if (!game.WaitFor(SceneEnum::GamePlayScene)) return state.SkipWithError("no level");
        game.Engine().Step();  // the first in which the board has started
        quickest = std::min(quickest, ThreadMilliseconds() - start);
    }
    state.counters["quickest_ms"] = quickest;
    state.counters["target_ms"] = 500;
}
BENCHMARK(OpenLevel)->Iterations(Runs)->Unit(benchmark::kMillisecond);
