/*
 * Times the team quest dialog in two ways: frames while it stands open, and the act of opening it.
 * Both benchmarks build a `Questor`, whose constructor fills the event calendar, attaches the
 * server, joins a team and opens the home scene, so that setup stays outside the timed loops.
 */
#include <benchmark/benchmark.h>

#include "OnlinePlayer.h"
#include "app/scene/SceneManager.h"
#include "data/user/UserService.h"
#include "event_ui/team_quest/TeamQuestDialogService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "server/features/TeamRules.h"
#include "tutorials/MainTutorialService.h"

namespace {

/// At home, in a team whose quest offers fifteen kinds.
class Questor : public OnlinePlayer {
public:
    Questor() : OnlinePlayer(54) {
        server.Calendar().ListOnly({StandIn::EventKind::TeamQuest});
        std::string quests;
        // Types 4 to 18 make the fifteen entries. The comma goes before each entry but the first,
        // which keeps the joined text a valid JSON array.
        for (int type = 4; type < 19; ++type)
            quests += (quests.empty() ? "{" : ",{") + Format(R"("questType":{0},"target":20,"coins":50)", type) + "}";
        server.Calendar()[StandIn::EventKind::TeamQuest].data = R"({"quests":[)" + quests + "]}";
        server.Attach();
        engine.StepSeconds(3);
        // Both tutorials count as shown before the home scene opens, so neither is still due when
        // the dialog is measured.
        MainTutorialService::SetTeamQuestButtonTutorialShown();
        MainTutorialService::SetTeamQuestQuestTutorialShown();
        server.Get<StandIn::TeamRules>().AddMember(StandIn::TeamRules::OpenTeam, UserService::Instance().UserId());
        SceneManager::Instance().OpenMainScene();
        for (int second = 0; second < 8; ++second) CloseDialogs(1);
    }

    double OpenQuestDialog() {
        return TimeOpening([] { TeamQuestDialogService::ShowInfoDialog(); });
    }
};

void TeamQuestDialogFrame(benchmark::State& state) {
    Questor player;
    player.OpenQuestDialog();
    // Checked before the loop, so that a run without a team ends in an error and not in a
    // misleading figure.
    if (!TeamQuestEventService::Instance().IsTeamJoined()) return state.SkipWithError("the team has not joined");
    for (auto _ : state) player.TimeFrame();
    state.counters["target_ms"] = 0.7;
}
BENCHMARK(TeamQuestDialogFrame)->Iterations(1200)->Unit(benchmark::kMillisecond);

void OpenTeamQuestDialog(benchmark::State& state) {
    Questor player;
    double slowest = 0;
    for (auto _ : state) {
        // The counter keeps the largest of the five results, while the benchmark's own time covers
        // opening and closing together.
        slowest = std::max(slowest, player.OpenQuestDialog());
        player.CloseDialogs(1);
    }
    state.counters["slowest_frame_ms"] = slowest;
    state.counters["target_ms"] = 8;
}
BENCHMARK(OpenTeamQuestDialog)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
