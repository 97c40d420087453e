#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <numeric>
#include <thread>

#include "ThreadTime.h"
#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataRules.h"
#include "board/loading/LevelDataService.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/rewards/RewardGiver.h"
#include "device/ShopService.h"
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Textures.h"
#include "engine/test/TestEngine.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/framework/EpisodeLoaderService.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "game/StudioGame.h"
#include "home/MainSceneUI.h"
#include "home/daily_bonus/DailyBonusDialog.h"
#include "home/daily_bonus/ScratchMask.h"
#include "home/inbox/InboxDialog.h"
#include "home/pages/Pages.h"
#include "home/panels/MainSceneLevelButton.h"
#include "home/panels/Panels.h"
#include "home/rewards/claim/ClaimDialog.h"
#include "home/shop/PurchaseCompletedDialog.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "level/GamePlayArea.h"
#include "level/parties/labyrinth/GamePlayLabyrinthPartyService.h"
#include "level/parties/labyrinth/LevelLabyrinthPartyService.h"
#include "level/parties/labyrinth/tunnel/LabyrinthBorderBuilder.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level_text/LevelText.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "parties/reflex/ReflexPartyService.h"
#include "parties/tables/PartyEntities.h"
#include "play_levels/PartyPlayers.h"
#include "protocol/level/LevelData.pb.h"

namespace {

using SceneEnum = SceneManager::SceneEnum;

/// The whole game without a window. Without graphics each frame is updated, sorted and cut into draw calls, and its
/// vertices are filled: all but the driver's part. With graphics the picture is small, as the software driver fills it
/// on the CPU.
class RunningGame {
public:
    enum class Graphics { None, Small };

    explicit RunningGame(int firstLevel, Graphics graphics = Graphics::None)
        : _game(firstLevel),
          _engine(graphics == Graphics::Small
                      ? TestEngine::Options{.graphics = true, .width = 72, .height = 128, .game = &_game}
                      : TestEngine::Options{.game = &_game}) {}

    static bool IsOpen(SceneEnum scene) {
        const SceneManager* const scenes = SceneManager::Find();
        return scenes && scenes->ActiveSceneEnum == scene && !scenes->SceneChangeInProgress();
    }
    bool WaitFor(SceneEnum scene) {
        return _engine.StepUntil([&] { return IsOpen(scene); });
    }
    void Tap(const Component& component) {
        const Vec2 place = component.Object()->Position().XY();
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
    /// The time that a player waits for these frames: one that finishes early is still shown on schedule.
    double Shown() const {
        return std::accumulate(_times.begin(), _times.end(), 0.0,
                               [](double sum, double time) { return sum + std::max(time, 1000.0 / 60); });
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

/// Goes from the home scene into a reflex level or a labyrinth, and returns when the board takes taps.
static bool OpenPartyRun(RunningGame& game, PartyType type) {
    if (!game.WaitFor(SceneEnum::MainScene)) return false;
    const auto row = MakePartyRow(type, {.id = 7, .data = R"({"step_rewards":[100]})"});
    constexpr int Steps[] = {6, 7, 9};
    const bool isSelected =
        type == PartyType::Reflex
            ? ReflexPartyService::Instance().PlayReflexParty(std::make_shared<ReflexParty>(*row, 10))
            : LabyrinthPartyService::Instance().PlayLabyrinthParty(std::make_shared<LabyrinthParty>(*row, Steps));
    if (!isSelected) return false;
    SceneManager::Instance().OpenGameplayScene();
    if (!game.WaitFor(SceneEnum::GamePlayScene)) return false;
    game.Engine().StepSeconds(4);
    return true;
}

/// Fifteen seconds with a tap each second; in the labyrinth they include the way to the second step.
static void PartyRunInPlay(benchmark::State& state, PartyType type) {
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game(-1);
        if (!OpenPartyRun(game, type)) return state.SkipWithError("no level");
        LabyrinthPlayer player(1);
        times.Begin();
        for (int i = 0; i < 900; ++i) {
            if (i % 60 == 0) {
                const auto move = type == PartyType::Reflex
                                      ? ChooseReflexMove(LevelReflexPartyService::Instance().TargetMatchType)
                                      : player.ChooseMove();
                if (move) game.Tap(*Level::Instance().Grid->Item(*move)->CurrentItem());
            }
            times.Step(game.Engine());
        }
    }
    times.Report(state, 0.5);
}
BENCHMARK_CAPTURE(PartyRunInPlay, Reflex, PartyType::Reflex)->Iterations(Runs)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PartyRunInPlay, Labyrinth, PartyType::Labyrinth)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// The tiles, the path test and the mole's route after each move of a step.
static void LabyrinthAfterMove(benchmark::State& state) {
    std::vector<double> quickest;
    for (auto _ : state) {
        RunningGame game(-1);
        if (!OpenPartyRun(game, PartyType::Labyrinth)) return state.SkipWithError("no level");
        LabyrinthPlayer player(1);
        for (size_t i = 0; const auto move = player.ChooseMove(); ++i) {
            Level::Instance().Grid->GamePlayArea->CellClicked(*Level::Instance().Grid->Item(*move));
            LevelLabyrinthPartyService& level = LevelLabyrinthPartyService::Instance();
            const double start = ThreadMilliseconds();
            LabyrinthBorderBuilder::Instance().UpdateInnerBorder();
            level.Paths.IsPathExist();
            benchmark::DoNotOptimize(GamePlayLabyrinthPartyService::Instance().GetPath(level.Gates.front(), {4, -2}));
            const double time = ThreadMilliseconds() - start;
            if (i == quickest.size()) quickest.push_back(time);
            quickest[i] = std::min(quickest[i], time);
            game.Engine().Step(30);
        }
    }
    state.counters["slowest_ms"] = std::ranges::max(quickest);
    state.counters["target_ms"] = 0.3;
}
BENCHMARK(LabyrinthAfterMove)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// Goes from a level to the home scene, with every task of that episode done.
static bool ReturnToFinishedEpisode(RunningGame& game, int episodeId) {
    InventoryService::Instance().SetCurrentEpisodeId(episodeId);
    InventoryService::Instance().SetCurrentEpisodeActions(std::numeric_limits<int64_t>::max());
    SceneManager::Instance().OpenMainScene();
    return game.WaitFor(SceneEnum::MainScene);
}

/// Looks at each set of a finished episode in turn.
static void FinishedEpisode(benchmark::State& state) {
    const int episodeId = int(state.range(0));
    FrameTimes times;
    float overdraw = 0;
    for (auto _ : state) {
        RunningGame game(33);
        if (!game.WaitFor(SceneEnum::GamePlayScene) || !ReturnToFinishedEpisode(game, episodeId))
            return state.SkipWithError("no home scene");
        game.Engine().StepSeconds(3);
        times.Begin();
        for (int setNo = 1; setNo <= StarTaskDataService::GetEpisodeCards(episodeId).back().SetNo; ++setNo) {
            EpisodeService::ShowSet(episodeId, setNo, false);
            game.Engine().Step(2);
            overdraw = std::max(overdraw, Renderer::Overdraw());  // also lays out the texts before the timing
            for (int i = 0; i < 120; ++i) times.Step(game.Engine());
        }
    }
    times.Report(state, 0.5);
    state.counters["overdraw"] = overdraw;
    state.counters["target_overdraw"] = 4;
}
BENCHMARK(FinishedEpisode)->DenseRange(1, 10)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// The work from a level to the first picture of a finished episode, with its uploads. Its textures are those that are
/// freed when it is hidden; the next episode is loaded too, and must add none.
static void OpenFinishedEpisode(benchmark::State& state) {
    const int episodeId = int(state.range(0));
    const auto settledMebibytes = [](RunningGame& game) {
        ForgetUnseenPictures();
        game.Engine().StepSeconds(1.5f);
        return double(Textures::PageBytes()) / (1 << 20);
    };
    double quickest = 1e9;
    for (auto _ : state) {
        RunningGame game(33, RunningGame::Graphics::Small);
        if (!game.WaitFor(SceneEnum::GamePlayScene)) return state.SkipWithError("no level");
        const double inLevel = settledMebibytes(game), start = ThreadMilliseconds();
        if (!ReturnToFinishedEpisode(game, episodeId)) return state.SkipWithError("no home scene");
        game.Engine().Step();
        quickest = std::min(quickest, ThreadMilliseconds() - start);
        const double atHome = settledMebibytes(game);
        EpisodeLoaderService::Instance().GetEpisode(episodeId)->Show(false);
        Textures::ReleasePages();
        state.counters["episode_MiB"] = atHome - settledMebibytes(game);
        state.counters["home_MiB"] = atHome;
        EpisodeService::ShowSet(episodeId, 1, false);
        game.Engine().Step(2);
        LevelDataService::Instance().SetSelectedLevel(33, LevelType::Main);
        SceneManager::Instance().OpenGameplayScene();
        if (!game.WaitFor(SceneEnum::GamePlayScene)) return state.SkipWithError("no second level");
        state.counters["kept_in_level_MiB"] = settledMebibytes(game) - inLevel;
    }
    state.counters["target_episode_MiB"] = 88;
    state.counters["work_ms"] = quickest;
    state.counters["target_ms"] = 400;
}
BENCHMARK(OpenFinishedEpisode)->DenseRange(1, 10)->Iterations(2)->Unit(benchmark::kMillisecond);

/// Plays move after move, including special items. A second run includes the driver's time, where uploading new
/// textures must not make a frame late.
static void LevelInPlay(benchmark::State& state) {
    const bool withDriver = state.range(0) != 0;
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game(33, withDriver ? RunningGame::Graphics::Small : RunningGame::Graphics::None);
        if (!game.WaitFor(SceneEnum::GamePlayScene)) return state.SkipWithError("no level");
        times.Begin();
        for (int i = 0; i < 900; ++i) {
            if (i % 2 == 0 && !StateService::Instance().IsAnyLockActive()) game.PlayMove();  // a tap takes two frames
            times.Step(game.Engine());
        }
    }
    times.Report(state, withDriver ? 1000 / 60. : 2);
}
BENCHMARK(LevelInPlay)->ArgName("driver")->Arg(0)->Arg(1)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// Sets off the two magnets in the middle of a board, which is written like a level file.
static void TwoMagnets(benchmark::State& state, const char* board, double target) {
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game(-1);
        if (!game.WaitFor(SceneEnum::MainScene)) return state.SkipWithError("no home scene");
        const auto level = std::make_shared<Data::Level::LevelData>(LevelText::Read(board).level);
        LevelDataRules::Complete(*level);
        level->set_levelno(33);
        LevelDataService::Instance().SetSelectedLevel(33, LevelType::Main);
        LevelDataService::Instance().SetSelectedLevelData(level);
        SceneManager::Instance().OpenGameplayScene();
        if (!game.WaitFor(SceneEnum::GamePlayScene)) return state.SkipWithError("no level");
        game.Engine().StepSeconds(3);
        game.Tap(*Level::Instance().Grid->Item(4, 4)->LogicalItem());
        times.Begin();
        for (int i = 0; i < 360; ++i) times.Step(game.Engine());
    }
    times.Report(state, target);
}

/// The largest effect there is, on 9 x 9 cubes.
static void TwoMagnetsInScene(benchmark::State& state) {
    TwoMagnets(state, R"(
        moves 20
        goals red 99, blue 99
        colours y r b g
        | * * * * *  *  * * * |
        | * * * * *  *  * * * |
        | * * * * *  *  * * * |
        | * * * * *  *  * * * |
        | * * * * My Mr * * * |
        | * * * * *  *  * * * |
        | * * * * *  *  * * * |
        | * * * * *  *  * * * |
        | * * * * *  *  * * * |)",
               4);
}
BENCHMARK(TwoMagnetsInScene)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// The same among giants, ivy, bubbles and birds.
static void TwoMagnetsAmongObstacles(benchmark::State& state) {
    TwoMagnets(state, R"(
        moves 20
        goals bird 99, ivy 99, bubble 99, can 99
        colours y r b g
        | -   -   dU  dU  dU  dU  dU  -      -   |
        | D1  -   *Uv *Uv *Uv *Uv *Uv D      -   |
        | -   -   *Uv dU  *Uv dU  *Uv -      -   |
        | t10 -   *Uv *Uv *U  *U  *Uv Errbyp -   |
        | dU  *Uv *Uv *U  My  Mr  *U  *Uv    dU  |
        | -   -   *Uv *Uv *U  *U  *Uv -      -   |
        | N1  -   *Uv dU  *Uv dU  *Uv t10    -   |
        | -   -   *Uv *Uv *Uv *Uv *Uv -      -   |
        | N   -   *Uv *Uv *Uv *Uv *Uv D1     -   |)",
               1);
}
BENCHMARK(TwoMagnetsAmongObstacles)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// From the tap on the play button to the first picture of the board.
static void OpenLevel(benchmark::State& state) {
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game(-1, RunningGame::Graphics::Small);
        if (!game.WaitFor(SceneEnum::MainScene)) return state.SkipWithError("no home scene");
        InventoryService::Instance().SetCurrentLevel(33);
        game.Engine().StepSeconds(3);  // the panels have come, and the home scene's own tasks are done
        game.Tap(*MainSceneUI::Instance().Panels->PlayButton->Button);
        times.Begin();
        for (int frames = 0; !RunningGame::IsOpen(SceneEnum::GamePlayScene); ++frames) {
            if (frames == 600) return state.SkipWithError("no level");
            times.Step(game.Engine());
        }
        times.Step(game.Engine());  // what a frame makes late is drawn in the next one
    }
    state.counters["shown_after_ms"] = times.Shown();
    state.counters["target_ms"] = 500;
}
BENCHMARK(OpenLevel)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// The first claim of a run: giving, opening the dialog, and a chest of six from its rise to the last landing. A second
/// run includes the driver's time, and with it the reading of sprite pages.
static void FirstClaim(benchmark::State& state) {
    const bool withDriver = state.range(0) != 0;
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game(-1, withDriver ? RunningGame::Graphics::Small : RunningGame::Graphics::None);
        if (!game.WaitFor(SceneEnum::MainScene)) return state.SkipWithError("no home scene");
        game.Engine().StepSeconds(3);
        Post([] {
            const auto chest = MakeRewardContainer(RewardType::Chest, RewardDataUtils::GetTrophyTournamentRewards(1));
            RewardGiver::Give({chest}, {.reason = "Bench"});
            OpenDialog<ClaimDialog>(chest, ClaimOptions{.title = "Your Reward!"});
        });
        times.Begin();
        for (int frame = 0; frame < 300; ++frame) {
            if (frame % 60 == 59) game.Tap(*MainSceneUI::Instance().Panels);
            times.Step(game.Engine());
            if (frame < 10) std::this_thread::sleep_for(std::chrono::milliseconds(15));  // the rest of a real frame
        }
        if (DialogService::Instance().IsAnyActiveDialog()) return state.SkipWithError("the claim did not end");
    }
    times.Report(state, 8);
}
BENCHMARK(FirstClaim)->Arg(0)->Arg(1)->Iterations(Runs)->Unit(benchmark::kMillisecond);

/// The first opening of a dialog of the store. A second run includes the driver's time and the reading of sprite pages.
static void FirstDialog(benchmark::State& state, void (*open)()) {
    FrameTimes times;
    for (auto _ : state) {
        RunningGame game(-1, state.range(0) != 0 ? RunningGame::Graphics::Small : RunningGame::Graphics::None);
        if (!game.WaitFor(SceneEnum::MainScene)) return state.SkipWithError("no home scene");
        InboxService::Instance().AddInboxLife(InboxService::InboxEntityLimit, InboxSourceType::Chest, "");
        game.Engine().StepSeconds(3);
        Post(open);
        times.Begin();
        for (int frame = 0; frame < 60; ++frame) {
            times.Step(game.Engine());
            if (frame < 10) std::this_thread::sleep_for(std::chrono::milliseconds(15));  // the rest of a real frame
        }
    }
    times.Report(state, 8);
}
static void OpenShop() { ShopService::Instance().TriggerShopDialog(ShopTrigger::DicePurchase, {}); }
static void OpenShopPage() { MainSceneUI::Instance().ChangePage(Pages::ShopPageIndex, true); }
static void OpenPurchaseResult() { OpenDialog<PurchaseCompletedDialog>(PurchaseCompletedDialog::State::Success); }
static void OpenDailyBonus() { OpenDialog<DailyBonusDialog>(); }
static void OpenInbox() { OpenDialog<InboxDialog>(InboxDialog::ShownFromType::LifePanel); }
BENCHMARK_CAPTURE(FirstDialog, Shop, OpenShop)->Arg(0)->Arg(1)->Iterations(Runs);
BENCHMARK_CAPTURE(FirstDialog, ShopPage, OpenShopPage)->Arg(0)->Arg(1)->Iterations(Runs);
BENCHMARK_CAPTURE(FirstDialog, PurchaseResult, OpenPurchaseResult)->Arg(0)->Arg(1)->Iterations(Runs);
BENCHMARK_CAPTURE(FirstDialog, DailyBonus, OpenDailyBonus)->Arg(0)->Arg(1)->Iterations(Runs);
BENCHMARK_CAPTURE(FirstDialog, Inbox, OpenInbox)->Arg(0)->Arg(1)->Iterations(Runs);

/// The most that a finger can scratch in one frame: right across a fresh cover. The target is 300 microseconds.
static void ScratchStroke(benchmark::State& state) {
    TestEngine engine;
    for (auto _ : state) {
        ScratchMask mask({2.1f, 2.1f});
        mask.EraseLine({-1, -1}, {1, 1}, 0.5f);
        benchmark::DoNotOptimize(mask.ScratchedRatio());
    }
}
BENCHMARK(ScratchStroke)->Unit(benchmark::kMicrosecond);

/// Runs the executable from launch, through the loading screen's first frame, to exit.
static void FirstPicture(benchmark::State& state) {
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game";
    const std::string data = std::string(P_tmpdir) + "/first-picture-bench";
    const std::string command =
        "SDL_AUDIODRIVER=dummy \"" + program.string() + "\" --offscreen --frames 1 --data " + data;
    double quickest = 1e9;
    for (auto _ : state) {
        const Stopwatch watch;
        if (std::system(command.c_str()) != 0) return state.SkipWithError("the game does not start");
        quickest = std::min(quickest, watch.Milliseconds());
    }
    Files::Delete(data);
    state.counters["quickest_ms"] = quickest;
    state.counters["target_ms"] = 500;
}
BENCHMARK(FirstPicture)->Iterations(Runs)->Unit(benchmark::kMillisecond)->UseRealTime();
