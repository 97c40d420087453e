#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <filesystem>

#include "../../tests/ChildServer.h"
#include "ThreadTime.h"
#include "app/platform/Settings.h"
#include "data/inventory/InventoryService.h"
#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"
#include "game/StudioGame.h"
#include "server/InProcessServer.h"

namespace {

/// The home scene of a player who has logged in.
struct LoggedInGame {
    LoggedInGame() {
        server.Calendar().ListOnly({});
        server.Attach();
        engine->StepSeconds(5);
    }

    /// Moves the player to the server's program, which answers after that many seconds. 0 means no network.
    void UseSlowServer(int64_t seconds) {
        Http::SetStandIn(nullptr);
        Settings::Override("backend", "");
        if (seconds == 0) return;
        const std::string state = Files::PersistentFolder() + "/server.json";
        Files::Write(state, server.SaveState());
        const std::string path = std::filesystem::read_symlink("/proc/self/exe").replace_filename("server");
        program.emplace(std::vector<std::string>{path, "--state", state, "--answer-after", std::to_string(seconds)});
        Settings::Override("backend", "http://localhost:" + program->Port() + "/");
    }

    InProcessServer server;
    std::optional<ChildServer> program;
    StudioGame game{-1};
    std::optional<TestEngine> engine{std::in_place, TestEngine::Options{.game = &game}};
};

/// How often this thread has given up the CPU to wait for something.
long WaitCount() {
    rusage usage{};
    getrusage(RUSAGE_THREAD, &usage);
    return usage.ru_nvcsw;
}

}  // namespace

/// Twelve seconds of frames at their real pace, with an inventory sync each second. Against a slow server, 99 frames in
/// 100 may take at most 0.2 ms longer than offline (0), and none may wait.
static void FramesWithAServerThatAnswersAfter(benchmark::State& state) {
    constexpr int framesPerSecond = 60;
    LoggedInGame game;
    game.UseSlowServer(state.range(0));
    std::vector<double> times;
    long waits = 0;
    for (auto _ : state) {
        const long waitsBefore = WaitCount();
        const double start = ThreadMilliseconds();
        if (times.size() % framesPerSecond == 0) InventoryService::Instance().SendInventoryToBackend();
        game.engine->Step();
        times.push_back(ThreadMilliseconds() - start);
        waits += WaitCount() - waitsBefore;
        usleep(1'000'000 / framesPerSecond);
    }
    std::ranges::sort(times);
    state.counters["median_ms"] = times[times.size() / 2];
    state.counters["p99_ms"] = times[times.size() * 99 / 100];
    state.counters["longest_ms"] = times.back();
    state.counters["waits"] = double(waits);
}
BENCHMARK(FramesWithAServerThatAnswersAfter)->Arg(0)->Arg(5)->Arg(3600)->Iterations(720)->Unit(benchmark::kMillisecond);

/// Sending and applying the reply: at most 50 µs. The time of a frame without a sync is subtracted, and the answer is
/// made only once, so that the server's share is left out.
static void InventorySyncRoundTrip(benchmark::State& state) {
    LoggedInGame game;
    std::string answer;
    Http::SetStandIn([&](const HttpRequest& request, Http::Completion reply) {
        if (answer.empty()) answer = game.server.Answer({"POST", "/app/command", request.body}).body;
        reply({.status = 200, .body = answer});
    });
    double total = 0;
    for (auto _ : state) {
        const double start = ThreadMilliseconds();
        InventoryService::Instance().SendInventoryToBackend();
        game.engine->Step();
        const double middle = ThreadMilliseconds();
        game.engine->Step();
        total += (middle - start) - (ThreadMilliseconds() - middle);
    }
    state.counters["sync_us"] = benchmark::Counter(total * 1000, benchmark::Counter::kAvgIterations);
}
BENCHMARK(InventorySyncRoundTrip)->Iterations(5000)->Unit(benchmark::kMicrosecond);

/// At most 0.3 s of real time.
static void QuitWithARequestOpen(benchmark::State& state) {
    LoggedInGame game;
    game.UseSlowServer(3600);
    InventoryService::Instance().SendInventoryToBackend();
    usleep(200'000);
    for (auto _ : state) game.engine.reset();
}
BENCHMARK(QuitWithARequestOpen)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);
