/*
 * Measures the league's dialogs for a player who has joined a league. Champion brings the player
 * into that state, and the benchmarks then time either ordinary frames with the standings open or
 * the slowest frame while a dialog opens. Targets are only reported as counters and fail nothing.
 */
#include <benchmark/benchmark.h>

#include "OnlinePlayer.h"
#include "event_ui/achievements/AchievementInfoDialog.h"
#include "event_ui/champions_league/ChampionsLeagueInfoDialog.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "tutorials/MainTutorialService.h"

namespace {

/// At home, in a league of 100 players.
class Champion : public OnlinePlayer {
public:
    Champion() : OnlinePlayer(1001) {
        // The calendar is set before the server is attached. Joining follows once the game has
        // started, and two more seconds leave time for the reply.
        server.Calendar().ListOnly({StandIn::EventKind::ChampionsLeague});
        server.Attach();
        engine.StepSeconds(5);
        MainTutorialService::SetChampionsLeagueTutorial();
        ChampionsLeagueEventService::Instance().Join([](auto) {});
        engine.StepSeconds(2);
        CloseDialogs(2);
    }
};

void LeagueStandings(benchmark::State& state) {
    Champion player;
    const auto* const dialog = OpenDialog<ChampionsLeagueInfoDialog>();
    player.engine.StepSeconds(2);
    // A shorter list would make the frames look cheaper than they are.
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
        // Keeps the worst of all openings. The library's own time also includes closing the
        // dialog, so the counter is the figure to read.
        worst = std::max(worst, player.TimeOpening([] { OpenDialog<Dialog>(); }));
        player.CloseDialogs(2);
    }
    state.counters["slowest_frame_ms"] = worst;
    state.counters["target_ms"] = 8;
}
BENCHMARK(OpenLeagueDialog<ChampionsLeagueInfoDialog>)->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenLeagueDialog<AchievementInfoDialog>)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
