#include <benchmark/benchmark.h>

#include <ctime>
#include "engine/render/SpriteLoader.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/core/World.h"
#include <set>

#include "app/StudioGame.h"
#include "app/scene/SceneManager.h"
#include "board/Cell.h"
#include "board/Grid.h"
#include "board/ItemBuilder.h"
#include "board/Level.h"
#include "board/LevelDataService.h"
#include "board/LevelMoveService.h"
#include "board/MatchGroup.h"
#include "board/MatchService.h"
#include "board/StateService.h"
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/test/TestEngine.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "play_levels/HeadlessLevel.h"
#include "protocol/level/LevelData.pb.h"

namespace {

using SceneEnum = SceneManager::SceneEnum;

double ThreadMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

/// What the process keeps for itself; without graphics that is all but the textures.
double AnonymousMegabytes() {
    const std::string status = Files::Read("/proc/self/status").value_or("");
    const size_t at = status.find("RssAnon:");
    return at == std::string::npos ? 0 : std::atof(status.c_str() + at + 8) / 1024;
}

void Dump(const char* title) {
    static std::set<std::string> seen;
    std::map<int, std::map<std::string,int>> used;
    const auto& atlas = SpriteLoader::Atlas();
    const auto add = [&](const Sprite* sp, const char* kind) {
        if (!sp) return;
        for (auto& e : atlas.Entries()) if (e.page == sp->Page() && e.x == int(sp->PixelRect().min.x) && e.y == int(sp->PixelRect().min.y)) used[e.page][std::string(kind) + std::string(e.name)] = e.width * e.height / 1000;
    };
    std::function<void(SceneObject&)> each = [&](SceneObject& o) {
        if (!o.IsActiveInHierarchy()) return;
        if (auto* r = o.GetComponent<SpriteRenderer>()) if (r->IsActiveAndEnabled()) add(r->GetSprite().Get(), r->GetColor().a > 0 ? "" : "(clear) ");
        for (int i = 0; i < o.ChildCount(); ++i) each(*o.Child(i));
    };
    for (SceneObject* r : std::vector<SceneObject*>(World::Get().Roots())) each(*r);
    for (auto& [page, names] : used) { std::fprintf(stderr, "%s PAGE %d %dx%d:", title, page, atlas.Pages()[page].width, atlas.Pages()[page].height); for (auto& [n, a] : names) std::fprintf(stderr, " %s:%d", n.c_str()+0, a); std::fprintf(stderr, "\n"); }
    std::map<int, std::string> first; std::map<int,int> count; for (auto& e : atlas.Entries()) { auto f = std::string(e.name.substr(0, e.name.rfind('/'))); if (!count[e.page]++) first[e.page] = std::string(e.name); }
    static bool once = false; if (!once) for (auto& [p, n] : first) std::fprintf(stderr, "ALL page %d %dx%d from %s, %d sprites\n", p, atlas.Pages()[p].width, atlas.Pages()[p].height, n.c_str(), count[p]); once = true;
}

/// The whole game without a window: every frame is updated, sorted and cut into draw calls, and its vertices are filled.
class RunningGame {
public:
    explicit RunningGame(int firstLevel = -1) : _game(firstLevel), _engine({.game = &_game}) {}

    bool WaitFor(SceneEnum scene) {
        return _engine.StepUntil([&] {
            const SceneManager* const scenes = SceneManager::Find();
            return scenes && scenes->ActiveSceneEnum == scene && !scenes->SceneChangeInProgress();
        });
    }
    TestEngine& Engine() { return _engine; }

private:
    StudioGame _game;
    TestEngine _engine;
};

/// Equal seeds give equal frames: the quickest of several runs is what each takes when nothing else disturbs it.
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
        double sum = 0;
        for (const double time : _times) sum += time;
        state.counters["mean_ms"] = sum / double(_times.size());
        state.counters["slowest_ms"] = *std::max_element(_times.begin(), _times.end());
        state.counters["target_ms"] = target;
        state.counters["calls"] = _calls;
        state.counters["quads"] = _quads;
        state.counters["anon_MB"] = AnonymousMegabytes();
        if (std::getenv("FRAMES"))
            for (size_t i = 0; i < _times.size(); ++i) std::fprintf(stderr, "%zu %.3f\n", i, _times[i]);
    }

private:
    std::vector<double> _times;
    size_t _next = 0;
    int _calls = 0, _quads = 0;
};

}  // namespace

static void HomeScene(benchmark::State& state) {
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game;
        if (!game.WaitFor(SceneEnum::MainScene)) return state.SkipWithError("no home scene");
        game.Engine().StepSeconds(3);
        times.Begin();
        Dump("home");
        for (int i = 0; i < 300; ++i) times.Step(game.Engine());
    }
    times.Report(state, 2);
}
BENCHMARK(HomeScene)->Unit(benchmark::kMillisecond)->Iterations(4);

/// Taps the largest group as soon as the last one has settled.
static void PlayMove(TestEngine& engine) {
    std::shared_ptr<MatchGroup> best;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        if (!cell->CurrentItem() || cell->CurrentItem()->MatchType == MatchType::None) continue;
        if (auto group = MatchService::Instance().GetMatchGroup(*cell); group && (!best || group->MatchItems.size() > best->MatchItems.size())) best = group;
    }
    if (!best) return;
    const Vec2 place = best->MatchItems.front()->Object()->Position().XY();
    engine.Touch(place, TouchPhase::Began);
    engine.Touch(place, TouchPhase::Ended);
}

static void LevelInPlay(benchmark::State& state) {
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game(33);
        if (!game.WaitFor(SceneEnum::GamePlayScene)) return state.SkipWithError("no level");
        game.Engine().StepSeconds(3);
        times.Begin();
        Dump("level");
        int moves=0; for (auto&l:game.Engine().Log()) std::fprintf(stderr,"LOG %s\n",l.c_str());
        for (int i = 0; i < 900; ++i) {
            if (!StateService::Instance().IsAnyLockActive()) ++moves;
            if(i%100==0) std::fprintf(stderr,"%d moves %d left %d quads %d\n",i,moves,LevelMoveService::Instance().MovesLeft(),LastFrameCounts().quads);
            if (!StateService::Instance().IsAnyLockActive()) PlayMove(game.Engine());
            times.Step(game.Engine());
        }
    }
    times.Report(state, 2);
}
BENCHMARK(LevelInPlay)->Unit(benchmark::kMillisecond)->Iterations(4);
