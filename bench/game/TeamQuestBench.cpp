#include <benchmark/benchmark.h>

#include "ThreadTime.h"
#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "data/user/UserService.h"
#include "engine/render/Camera.h"
#include "engine/test/TestEngine.h"
#include "event_ui/team_quest/TeamQuestDialogService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "game/StudioGame.h"
#include "server/InProcessServer.h"
#include "server/features/TeamRules.h"
#include "tutorials/MainTutorialService.h"

namespace {

/// At home, in a team whose quest offers fifteen kinds.
class Questor {
public:
    Questor() : engine({.game = PrepareGame()}) {
        server.Calendar().ListOnly({StandIn::EventKind::TeamQuest});
        std::string quests;
        for (int type = 4; type < 19; ++type)
            quests += (quests.empty() ? "{" : ",{") + Format(R"("questType":{0},"target":20,"coins":50)", type) + "}";
        server.Calendar()[StandIn::EventKind::TeamQuest].data = R"({"quests":[)" + quests + "]}";
        server.Attach();
        engine.StepSeconds(3);
        MainTutorialService::SetTeamQuestButtonTutorialShown();
        MainTutorialService::SetTeamQuestQuestTutorialShown();
        server.Get<StandIn::TeamRules>().AddMember(StandIn::TeamRules::OpenTeam, UserService::Instance().UserId());
        SceneManager::Instance().OpenMainScene();
        for (int second = 0; second < 8; ++second) CloseDialogs();
    }

    double TimeFrame(const std::function<void()>& before = {}) {
        const double start = ThreadMilliseconds();
        if (before) before();
        engine.Step();
        LastFrameCounts();
        return ThreadMilliseconds() - start;
    }
    /// Returns the slowest frame of the first second, in which the cards arrive.
    double OpenQuestDialog() {
        double worst = TimeFrame([] { TeamQuestDialogService::ShowInfoDialog(); });
        for (int frame = 0; frame < 60; ++frame) worst = std::max(worst, TimeFrame());
        return worst;
    }
    void CloseDialogs() {
        DialogService::Instance().CloseAllDialogs();
        engine.StepSeconds(1);
    }

private:
    StudioGame* PrepareGame() {
        _game.PlayerLevel = 54;
        return &_game;
    }

    StudioGame _game{-1};

public:
    InProcessServer server;
    TestEngine engine;
};

void TeamQuestDialogFrame(benchmark::State& state) {
    Questor player;
    player.OpenQuestDialog();
    if (!TeamQuestEventService::Instance().IsTeamJoined()) return state.SkipWithError("the team has not joined");
    for (auto _ : state) player.TimeFrame();
    state.counters["target_ms"] = 0.7;
}
BENCHMARK(TeamQuestDialogFrame)->Iterations(1200)->Unit(benchmark::kMillisecond);

void OpenTeamQuestDialog(benchmark::State& state) {
    Questor player;
    double slowest = 0;
    for (auto _ : state) {
        slowest = std::max(slowest, player.OpenQuestDialog());
        player.CloseDialogs();
    }
    state.counters["slowest_frame_ms"] = slowest;
    state.counters["target_ms"] = 8;
}
BENCHMARK(OpenTeamQuestDialog)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
