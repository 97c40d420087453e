#include <benchmark/benchmark.h>

#include "ThreadTime.h"
#include "app/dialog/DialogService.h"
#include "engine/render/Camera.h"
#include "engine/test/TestEngine.h"
#include "event_ui/achievements/AchievementInfoDialog.h"
#include "event_ui/champions_league/ChampionsLeagueInfoDialog.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "game/StudioGame.h"
#include "server/InProcessServer.h"
#include "tutorials/MainTutorialService.h"

namespace {

/// At home, in a league of 100 players.
class Champion {
public:
    Champion() : engine(TestEngine::Options{.game = PrepareGame()}) {
        server.Calendar().ListOnly({StandIn::EventKind::ChampionsLeague});
        server.Attach();
        engine.StepSeconds(5);
        MainTutorialService::SetChampionsLeagueTutorial();
        ChampionsLeagueEventService::Instance().Join([](auto) {});
        engine.StepSeconds(2);
        CloseDialogs();
    }

    double TimeFrame(const std::function<void()>& before = {}) {
        const double start = ThreadMilliseconds();
        if (before) before();
        engine.Step();
        LastFrameCounts();
        return ThreadMilliseconds() - start;
    }
    void CloseDialogs() {
        DialogService::Instance().CloseAllDialogs();
        engine.StepSeconds(2);
    }

private:
    StudioGame* PrepareGame() {
        _game.PlayerLevel = 1001;
        return &_game;
    }

    StudioGame _game{-1};

public:
    InProcessServer server;
    TestEngine engine;
};

void LeagueStandings(benchmark::State& state) {
    Champion player;
    const auto* const dialog = OpenDialog<ChampionsLeagueInfoDialog>();
    player.engine.StepSeconds(2);
    if (dialog->Entries().size() != 100) return state.SkipWithError("the list is incomplete");
    for (auto _ : state) player.TimeFrame();
    state.counters["target_ms"] = 0.7;
}
BENCHMARK(LeagueStandings)->Iterations(1200)->Unit(benchmark::kMillisecond);

/// The slowest frame of the first second, which includes the arrival of the standings.
template <class Dialog> void OpenLeagueDialog(benchmark::State& state) {
    Champion player;
    double worst = 0;
    for (auto _ : state) {
        worst = std::max(worst, player.TimeFrame([] { OpenDialog<Dialog>(); }));
        for (int frame = 0; frame < 60; ++frame) worst = std::max(worst, player.TimeFrame());
        player.CloseDialogs();
    }
    state.counters["slowest_frame_ms"] = worst;
    state.counters["target_ms"] = 8;
}
BENCHMARK(OpenLeagueDialog<ChampionsLeagueInfoDialog>)->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenLeagueDialog<AchievementInfoDialog>)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
