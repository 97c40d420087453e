#include <benchmark/benchmark.h>

#include "OnlinePlayer.h"
#include "app/scene/SceneManager.h"
#include "data/user/UserService.h"
#include "engine/render/Textures.h"
#include "event_ui/directors_favor/DirectorsFavorInfoDialog.h"
#include "event_ui/duck_race/dialogs/DuckRaceJoinDialog.h"
#include "event_ui/lightning_duel/LightningDuelInfoDialog.h"
#include "event_ui/marathon/MarathonInfoDialog.h"
#include "event_ui/trophy_tournament/TrophyTournamentInfoDialog.h"
#include "event_ui/trophy_tournament/TrophyTournamentScrollableDialog.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "tutorials/MainTutorialService.h"

namespace {

/// At home, in a trophy tournament and a marathon, and with a duel, a race and the favor on offer.
class Competitor : public OnlinePlayer {
public:
    explicit Competitor(bool withDriver = false) : OnlinePlayer(54, withDriver) {
        using enum StandIn::EventKind;
        server.Calendar().ListOnly({TrophyTournament, LightningDuel, Marathon, DirectorsFavor, DuckRace});
        server.Attach();
        engine.StepSeconds(3);
        UserService::Instance().ChangeNickname("Ann");
        MainTutorialService::SetLightningDuelTutorialShown();
        SceneManager::Instance().OpenMainScene();
        CloseDialogsFor(6);
        TrophyTournamentEventService::Instance().TryIncreaseProgress();
        CloseDialogsFor(10);
    }

    void CloseDialogsFor(int seconds) {
        for (int i = 0; i < seconds; ++i) {
            DialogService::Instance().CloseAllDialogs();
            engine.Tap({0, 4});  // takes the joining gift; any higher would hit the marathon's bar
            engine.StepSeconds(1);
        }
    }
};

void HomeWithEvents(benchmark::State& state) {
    Competitor player;
    if (!TrophyTournamentEventService::Instance().IsJoined()) return state.SkipWithError("not in the tournament");
    for (auto _ : state) player.TimeFrame();
}
BENCHMARK(HomeWithEvents)->Iterations(1200)->Unit(benchmark::kMillisecond);

/// The slowest frame of the first second, which includes the arrival of the ranking. A second run includes the
/// graphics driver, without which no textures are loaded.
template <class Dialog> void OpenEventDialog(benchmark::State& state) {
    Competitor player(state.range(0) != 0);
    std::vector<double> slowest;
    size_t openBytes = 0;
    for (auto _ : state) {
        slowest.push_back(player.TimeOpening([] { OpenDialog<Dialog>(); }));
        openBytes = Textures::PageBytes();
        player.CloseDialogsFor(2);
    }
    state.counters["slowest_frame_ms"] = *std::ranges::max_element(slowest);
    state.counters["target_ms"] = 8;
    state.counters["freed_MiB"] = (double(openBytes) - double(Textures::PageBytes())) / (1 << 20);
}
BENCHMARK(OpenEventDialog<TrophyTournamentInfoDialog>)->DenseRange(0, 1)->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenEventDialog<TrophyTournamentProgressDialog>)
    ->DenseRange(0, 1)
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);
BENCHMARK(OpenEventDialog<LightningDuelInfoDialog>)->DenseRange(0, 1)->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenEventDialog<DuckRaceJoinDialog>)->DenseRange(0, 1)->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenEventDialog<MarathonInfoDialog>)->DenseRange(0, 1)->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenEventDialog<DirectorsFavorInfoDialog>)->DenseRange(0, 1)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
