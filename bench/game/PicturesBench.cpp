#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <thread>

#include "ThreadTime.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "engine/render/PagePreload.h"
#include "engine/render/Textures.h"
#include "engine/test/TestEngine.h"
#include "game/StudioGame.h"
#include "home/MainSceneUI.h"
#include "home/daily_bonus/DailyBonusDialog.h"
#include "home/pages/Pages.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/panels/Panels.h"
#include "server/InProcessServer.h"

// How smoothly new pictures appear on a phone's screen. Frames take their real time, since pictures are read in the
// background. Times are the main thread's, with what it does in the driver: other load on the machine hardly changes
// them.

namespace {

bool IsAtHome() {
    const SceneManager* const scenes = SceneManager::Find();
    return scenes && scenes->ActiveSceneEnum == SceneManager::SceneEnum::MainScene && !scenes->SceneChangeInProgress();
}

class PhoneAtHome {
public:
    PhoneAtHome() {
        server.Calendar().ListOnly({});
        server.Attach();
        engine.StepUntil(IsAtHome);
        Wait(3);
        DialogService::Instance().CloseAllDialogs();
        Wait(1);
    }

    double TimeFrame() {
        const Stopwatch frame;
        const double start = ThreadMilliseconds();
        engine.Step();
        const double time = ThreadMilliseconds() - start;
        glFinish();
        std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(1000.0 / 60 - frame.Milliseconds()));
        return time;
    }
    void Wait(float seconds) {
        for (int frame = 0; frame < int(seconds * 60); ++frame) TimeFrame();
    }
    /// Turns to a neighbouring page with a quick stroke over the page bar. Returns the slowest frame.
    double Swipe(int direction) {
        const float bottom = MainSceneUI::Instance().Panels->BottomPanel->Object()->Position().y;
        const float step = CameraService::Instance().ScreenWidth / 12 * float(-direction);
        double slowest = 0;
        for (int i = 0; i < 50; ++i) {
            if (i <= 6)
                engine.Touch({step * float(i - 3), bottom}, i == 0   ? TouchPhase::Began
                                                            : i == 6 ? TouchPhase::Ended
                                                                     : TouchPhase::Moved);
            slowest = std::max(slowest, TimeFrame());
        }
        return slowest;
    }

    const std::unique_ptr<StudioGame> game = [] {
        auto made = std::make_unique<StudioGame>(-1);
        made->PlayerLevel = 60;
        return made;
    }();
    InProcessServer server;
    TestEngine engine{{.graphics = true, .width = 540, .height = 960, .game = game.get()}};
};

}  // namespace

/// From the episode page over all others, a few seconds after the home scene has opened, and then once more.
static void SwipeThroughHomePages(benchmark::State& state) {
    double first = 0, second = 0;
    for (auto _ : state) {
        PhoneAtHome phone;
        state.counters["pages_MiB"] = double(Textures::PageBytes()) / (1 << 20);
        for (double* const slowest : {&first, &second}) {
            for (const int direction : {-1, -1, 1, 1, 1, 1}) *slowest = std::max(*slowest, phone.Swipe(direction));
            if (MainSceneUI::Instance().Pages->CurrentPageIndex != Pages::ShopPageIndex)
                return state.SkipWithError("the pages did not turn");
            MainSceneUI::Instance().ChangePage(Pages::EpisodePageIndex, true);
            phone.Wait(2);
        }
    }
    state.counters["slowest_frame_ms"] = first;
    state.counters["slowest_again_ms"] = second;
}
BENCHMARK(SwipeThroughHomePages)->Iterations(1)->Repetitions(3)->Unit(benchmark::kMillisecond);

/// Counts the frames until a dialog is drawn, and finds the slowest of the first half second.
template <class Dialog> static void OpenTwice(benchmark::State& state) {
    for (auto _ : state) {
        PhoneAtHome phone;
        for (const std::string time : {"first", "second"}) {
            OpenDialog<Dialog>();
            int hidden = 0;
            double slowest = 0;
            for (int frame = 0; frame < 30; ++frame) {
                slowest = std::max(slowest, phone.TimeFrame());
                if (!PagePreloader::HiddenObjects().empty()) ++hidden;
            }
            state.counters[time + "_hidden_frames"] = hidden;
            state.counters[time + "_slowest_ms"] = slowest;
            state.counters[time + "_calls"] = LastFrameCounts().drawCalls;
            DialogService::Instance().CloseAllDialogs();
            phone.Wait(3);
        }
    }
}
BENCHMARK(OpenTwice<DailyBonusDialog>)->Iterations(1)->Repetitions(3)->Unit(benchmark::kMillisecond);
