// The long form of the journey: the player of tests/journey goes through all main levels and films. A whole run takes
// some minutes; JOURNEY_LEVELS=60 shortens it.

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <fstream>
#include <numeric>

#include "../game/ThreadTime.h"
#include "app/dialog/DialogBase.h"
#include "board/loading/LevelDataService.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Textures.h"
#include "engine/util/Format.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "journey/JourneyPlayer.h"
#include "parties/PartyType.h"
#include "server/InProcessServer.h"

namespace {

constexpr int MainLevels = 1000, LevelsPerDay = 25;
constexpr int SmallWidth = 72, SmallHeight = 128;  // the software driver fills every pixel on the CPU

int LastLevel() {
    const char* const levels = std::getenv("JOURNEY_LEVELS");
    return levels ? std::stoi(levels) : MainLevels;
}

/// Plays every level and one party a day. `onLevelWon` runs at home.
void Travel(Phone& phone, const std::function<void(int levelNo)>& onLevelWon, bool restarts) {
    constexpr PartyType parties[] = {PartyType::Reflex, PartyType::Puzzle, PartyType::Coin, PartyType::Labyrinth};
    JourneyPlayer player(phone);
    while (player.CurrentLevel() <= LastLevel()) {
        const int levelNo = player.CurrentLevel();
        player.IsGenerous = levelNo > 30;
        player.PlayUpTo(levelNo + 1);
        onLevelWon(levelNo);
        if (levelNo == 21) player.JoinTeam();
        if (levelNo % LevelsPerDay != 0) continue;

        std::fprintf(stderr, "level %d\n", levelNo);
        restarts ? player.ComeBackAfter(StandIn::Day) : player.PutAwayFor(StandIn::Day);
        player.TakeDailyBonus();
        player.PlayParty(parties[levelNo / LevelsPerDay % 4]);
    }
    phone.CheckLogs();
    const int films = int(player.Met().count("finishes a film"));
    if (LastLevel() == MainLevels && films != StarTaskDataService::MaxEpisodeNumber)
        phone.Fail(Format("Only {0} films are finished.", films));
}

bool IsSceneOpen() { return Phone::IsAtHome() || Phone::IsInLevel(); }

/// Counts frames by their time, and remembers what happened in the slowest ones.
class FrameTimes {
public:
    void Add(double milliseconds, const Phone& phone) {
        ++_counts[std::min(size_t(milliseconds / BinMilliseconds), _counts.size() - 1)];
        if (milliseconds > TargetMilliseconds) ++_lateFrames;
        if (_slowest.size() == ListedFrames && milliseconds <= _slowest.begin()->first) return;
        const DialogBase* const dialog = Phone::TopDialog();
        _slowest.emplace(milliseconds,
                         Format("{0} level {1}, {2} s, {3}, after {4}", Phone::IsAtHome() ? "at home before" : "in",
                                LevelDataService::Instance().LevelNo, int(Time::Real()),
                                dialog ? dialog->Name() : "no dialog", phone.LastNote()));
        if (_slowest.size() > ListedFrames) _slowest.erase(_slowest.begin());
    }

    void Report(benchmark::State& state) const {
        state.counters["frames"] = double(Frames());
        state.counters["median_ms"] = Percentile(0.5);
        state.counters["p99_ms"] = Percentile(0.99);
        state.counters["target_p99_ms"] = 1;
        state.counters["slowest_ms"] = _slowest.rbegin()->first;
        state.counters["target_slowest_ms"] = TargetMilliseconds;
        state.counters["frames_above_target"] = _lateFrames;
        for (auto frame = _slowest.rbegin(); frame != _slowest.rend(); ++frame)
            std::printf("%6.2f ms  %s\n", frame->first, frame->second.c_str());
    }

private:
    static constexpr double BinMilliseconds = 0.01, TargetMilliseconds = 8;
    static constexpr size_t ListedFrames = 30;

    int64_t Frames() const { return std::reduce(_counts.begin(), _counts.end()); }
    double Percentile(double share) const {
        size_t bins = 0;
        for (int64_t frames = 0; double(frames) < share * double(Frames()); ++bins) frames += _counts[bins];
        return double(bins) * BinMilliseconds;
    }

    std::vector<int64_t> _counts = std::vector<int64_t>(1000);
    std::multimap<double, std::string> _slowest;
    int _lateFrames = 0;
};

double RssAnonMegabytes() {
    std::ifstream status("/proc/self/status");
    std::string word;
    while (status >> word && word != "RssAnon:") {
    }
    double kibibytes = 0;
    status >> kibibytes;
    return kibibytes * 1024 / 1e6;
}

}  // namespace

/// Update and drawing of every frame outside the changes of scene. Without graphics a frame is sorted and cut into draw
/// calls, and its vertices are filled: all but the driver's part.
static void JourneyFrames(benchmark::State& state) {
    FrameTimes times;
    for (auto _ : state) {
        Phone phone({});
        phone.RunFrame = [&](const std::function<void()>& frame) {
            const bool wasOpen = IsSceneOpen();
            const double start = ThreadMilliseconds();
            frame();
            benchmark::DoNotOptimize(LastFrameCounts().drawCalls);
            const double time = ThreadMilliseconds() - start;
            if (wasOpen && IsSceneOpen()) times.Add(time, phone);
        };
        try {
            Travel(phone, [](int) {}, true);
        } catch (const Phone::Failure& failure) {
            std::fputs(failure.what(), stderr);
            state.SetLabel("NOT FINISHED");
        }
    }
    times.Report(state);
}
BENCHMARK(JourneyFrames)->Iterations(1)->Unit(benchmark::kSecond);

/// The game is never restarted, which would hide a leak. The figures include the software driver and the server. Run it
/// in a process of its own.
static void JourneyMemory(benchmark::State& state) {
    constexpr int FramesPerPicture = 6;
    double most = 0;
    std::map<int, double> afterLevel;
    for (auto _ : state) {
        Phone phone({.frameSeconds = 1 / 15.f, .graphics = true, .width = SmallWidth, .height = SmallHeight});
        int frames = 0;
        phone.RunFrame = [&](const std::function<void()>& frame) {
            const bool draws = ++frames % FramesPerPicture == 0 || !IsSceneOpen();
            Renderer::SkipFrames(!draws);
            frame();
            if (!draws && !IsFrameFrozen())
                return Renderer::Count();  // pages are unloaded after so many frames without them
            most = std::max(most, RssAnonMegabytes());
            glFinish();  // as showing the picture would
        };
        const auto measure = [&](int levelNo) {
            afterLevel[levelNo] = RssAnonMegabytes();
            if (levelNo % 5 != 0) return;
            std::fprintf(stderr, "after level %d: %.1f MB, of which %.1f MB are sprite pages; at most %.1f MB\n",
                         levelNo, afterLevel[levelNo], double(Textures::PageBytes()) / 1e6, most);
        };
        try {
            Travel(phone, measure, false);
        } catch (const Phone::Failure& failure) {
            std::fputs(failure.what(), stderr);
            state.SetLabel("NOT FINISHED");
        }
    }
    Renderer::SkipFrames(false);
    state.counters["most_MB"] = most;
    state.counters["target_MB"] = 300;
    if (afterLevel.contains(200)) state.counters["growth_MB"] = afterLevel[200] - afterLevel[10];
    state.counters["target_growth_MB"] = 10;
}
BENCHMARK(JourneyMemory)->Iterations(1)->Unit(benchmark::kSecond);

/// From the start of the engine to a home scene that takes touches, less the time for which the loading screen must
/// stay. A frame that finishes early is still shown on schedule. The work is counted in full, although some
/// of it would fall into the loading screen's time.
static void StartToHome(benchmark::State& state) {
    constexpr double LoadingScreenMilliseconds = 1700, FrameMilliseconds = 1000 / 60.;
    Phone phone({.playerLevel = 300, .graphics = true, .width = SmallWidth, .height = SmallHeight});
    JourneyPlayer player(phone);
    double quickest = 1e9, idle = 0;
    phone.RunFrame = [&](const std::function<void()>& frame) {
        const double start = ThreadMilliseconds();
        frame();
        idle += std::max(0.0, FrameMilliseconds - (ThreadMilliseconds() - start));
    };
    for (auto _ : state) {
        phone.Close();
        idle = 0;
        const double start = ThreadMilliseconds();
        phone.Launch();
        phone.WaitFor("the play button", [] { return Phone::FindButton("PlayButton/Button") || Phone::TopDialog(); });
        quickest = std::min(quickest, ThreadMilliseconds() - start + idle - LoadingScreenMilliseconds);
    }
    state.counters["quickest_ms"] = quickest;
    state.counters["target_ms"] = 1000;
}
BENCHMARK(StartToHome)->Iterations(5)->Unit(benchmark::kMillisecond);
