/*
 * Measures the chat and ranking pages, messages made of new glyphs, the rebuilding of the rankings
 * and the bad word filter. Each benchmark builds a `TeamMember` of its own, which brings up game,
 * server and engine, joins a team, fills the chat and opens the page asked for. The timed loops
 * then step frames through it or call a service directly. `TimeFrame` reads the CPU time of the
 * calling thread, so work done on other threads isn't in its results.
 */
#include <benchmark/benchmark.h>

#include "ThreadTime.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "data/user/UserService.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/test/TestEngine.h"
#include "engine/util/Unicode.h"
#include "events/leaderboards/LeaderboardService.h"
#include "game/StudioGame.h"
#include "home/MainSceneUI.h"
#include "home/pages/MainScenePage.h"
#include "home/pages/Pages.h"
#include "home/teams/BadWordFilterService.h"
#include "home/teams/SocialService.h"
#include "server/InProcessServer.h"
#include "server/features/ChatRules.h"

namespace {

using StandIn::ChatRules;
using StandIn::TeamRules;

std::unique_ptr<StudioGame> MakeGame() {
    auto game = std::make_unique<StudioGame>(-1);
    // The player stands exactly at the social service's minimum level, set before the engine gets
    // the game.
    game->PlayerLevel = SocialService::MinLevel;
    return game;
}

/// At home as a member of a team whose chat has 100 entries. Frames do all but the graphics driver's part.
class TeamMember {
public:
    explicit TeamMember(int pageIndex) {
        server.Calendar().ListOnly({});
        server.Attach();
        engine.StepSeconds(3);
        TeamRules& teams = server.Get<TeamRules>();
        teams.areMatesMuted = true;
        teams.AddMember(TeamRules::OpenTeam, UserService::Instance().UserId());
        // Every third message, beginning with number 0, is the long one: 34 long and 66 short ones
        // in all.
        for (int i = 0; i < 100; ++i)
            Hear(Format("Message {0}: {1} 🎬", i,
                        i % 3 ? "well played" : "who has a life to spare for the last scene of my film?"));
        SocialService::Instance().TryConnectToSocial();
        MainSceneUI::Instance().ChangePage(pageIndex, false);
        engine.StepSeconds(3);
        // The results of these frames are dropped, to keep the page's first-time work out of the
        // measurement.
        for (int frame = 0; frame < 5; ++frame) TimeFrame();
    }

    // The speaker is the first member of the open team, so the team must exist and have at least
    // one member.
    void Hear(const std::string& text) {
        server.Get<ChatRules>().Say(server.Get<TeamRules>().Teams().at(TeamRules::OpenTeam).members[0], text);
    }
    double TimeFrame() {
        const double start = ThreadMilliseconds();
        engine.Step();
        LastFrameCounts();  // without graphics, this is what builds the frame
        return ThreadMilliseconds() - start;
    }

    // Declared before the engine, which holds a plain pointer to it. Members are destroyed in
    // reverse order, so the game outlives the engine.
    const std::unique_ptr<StudioGame> game = MakeGame();
    InProcessServer server;
    TestEngine engine{{.game = game.get()}};
};

/// Up and down the whole list at the speed of a hard throw.
void ScrollList(benchmark::State& state, int pageIndex) {
    TeamMember player(pageIndex);
    const MainScenePage* const page = MainSceneUI::Instance().Pages->GetPage(pageIndex);
    auto& list = *page->Object()->GetComponentBelow<VerticalScrollableArea>();
    list.ScrollContentToTop();
    // The frames for one way through the list, rounded down: 100 units at 0.6 each give 166. The
    // list must be long enough for at least one frame, since this is a divisor below.
    const int frames = int((list.TopPosition() - list.BottomPosition()) / 0.6f);
    int frame = 0;
    for (auto _ : state) {
        // The division numbers the trips and the remainder picks the direction. With 166 frames a
        // trip, frames 0 to 165 scroll by 0.6, frames 166 to 331 by -0.6, and so on.
        list.ScrollContent(frame++ / frames % 2 ? -0.6f : 0.6f, false);
        player.TimeFrame();
    }
    state.counters["quads"] = LastFrameCounts().quads;
    state.counters["list_units"] = list.TopPosition() - list.BottomPosition();
}
BENCHMARK_CAPTURE(ScrollList, Chat, Pages::SocialPageIndex)->Unit(benchmark::kMillisecond)->Iterations(2000);
BENCHMARK_CAPTURE(ScrollList, Ranking, Pages::LeaderboardPageIndex)->Unit(benchmark::kMillisecond)->Iterations(2000);

/// The first message also opens the fonts for its script.
void MessageWith50NewGlyphs(benchmark::State& state) {
    TeamMember player(Pages::SocialPageIndex);
    // Counts on through all messages and is never reset, so no character comes twice: four
    // messages of 50 use 0x9000 to 0x90C7.
    char32_t code = 0x9000;
    std::vector<double> worstFrames;
    for (auto _ : state) {
        std::string text;
        for (int i = 0; i < 50; ++i) AppendUtf8(text, code++);
        player.Hear(text);
        // Starts at 0. The reference is good only until the next `emplace_back`, which may move
        // the numbers, so it must not outlive this round.
        double& worst = worstFrames.emplace_back();
        for (int frame = 0; frame < 60; ++frame) worst = std::max(worst, player.TimeFrame());
    }
    state.counters["first_worst_frame_ms"] = worstFrames[0];
    // Needs at least two rounds: after a single one the range would be empty and there would be no
    // element to read.
    state.counters["later_worst_frame_ms"] = *std::max_element(worstFrames.begin() + 1, worstFrames.end());
}
BENCHMARK(MessageWith50NewGlyphs)->Iterations(4)->Unit(benchmark::kMillisecond);

void RebuildRankings(benchmark::State& state) {
    TeamMember player(Pages::LeaderboardPageIndex);
    for (auto _ : state) LeaderboardService::Instance().TryUpdateLeaderboardWithStoredData();
}
BENCHMARK(RebuildRankings)->Iterations(50)->Unit(benchmark::kMillisecond);

// Whole pieces are added until the message has at least 100 bytes: "ab " goes in 34 times for 102
// bytes, "f" 100 times. An empty piece would never end the loop.
void FilterMessage(benchmark::State& state, const std::string& piece) {
    TeamMember player(Pages::EpisodePageIndex);
    std::string message;
    while (message.size() < 100) message += piece;
    for (auto _ : state) benchmark::DoNotOptimize(BadWordFilterService::Instance().IsMessageValid(message));
}
BENCHMARK_CAPTURE(FilterMessage, ShortWords, "ab ")->Iterations(500)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FilterMessage, NearMisses, "fucx ")->Iterations(500)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FilterMessage, OneLetter, "f")->Iterations(500)->Unit(benchmark::kMillisecond);

}  // namespace
