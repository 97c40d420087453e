// The pictures of tools/draw-episode. These are not tests, so they are disabled for every other run.

#include "engine/render/Renderer.h"
#include "episodes/EpisodeGame.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/framework/EpisodeLoaderService.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "episodes/tasks/StarTaskService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "tour/Tour.h"

// Draws one episode, loaded again for each state or reveal. `first` and `last` are steps in the
// order of play, except in `sets`, where they are set numbers.
class DISABLED_DrawEpisode : public Tour {
protected:
    void SetUp() override {
        const char* const arguments = std::getenv("DRAW_EPISODE");
        // Expects a form such as "7 0-99": episode 7, from step 0 to 99. The upper end is then cut
        // to the number of tasks.
        ASSERT_TRUE(arguments && std::sscanf(arguments, "%d %d-%d", &episodeId, &first, &last) == 3);
        tasks = StarTaskMigrateUtil::GetOrderOfPlay(episodeId);
        last = std::min(last, int(tasks.size()));
        OpenEpisode(episodeId, 1);  // without a won level the game would start in level 1
    }

    /// Loads the episode anew, as the home scene does, with `doneCount` tasks done.
    void Load(int doneCount, int setNo) {
        // Leaves exactly the stars that the next task costs, or none when no task is left.
        StoreEpisodeProgress(episodeId, doneCount, doneCount < std::ssize(tasks) ? Task(doneCount + 1).StarAmount : 0);
        StarTaskService::Instance().InitializeCurrentState(false);
        // The stored progress and the service's state come first. Deleting the episode then makes
        // ShowSet build it from them instead of showing the one already loaded.
        EpisodeLoaderService::Instance().DeleteEpisode(episodeId);
        EpisodeService::ShowSet(episodeId, setNo, false);
        engine->StepSeconds(1.5f);
    }

    void HidePanels() {
        MainSceneUI::Instance().Panels->HideUI();
        MainSceneUI::Instance().Panels->HideBottomPanel();
    }

    // Steps count from 1. Step 0 stands for the untouched episode and has no task, so `at` would
    // throw.
    const StarActionData& Task(int step) const { return *tasks.at(size_t(step - 1)); }

    int episodeId = 0, first = 0, last = 0;
    StarTaskList tasks;
};

TEST_F(DISABLED_DrawEpisode, steps) {
    for (int step = first; step <= last; ++step) {
        if (step > 0) {
            Load(step, Task(step).SetNo);
            Look(Format("-after-task-{0}", Task(step).ActionId));
        }
        // When a task completes a set, the next set is drawn as well, still bare. `step < last`
        // keeps step + 1 within the list, as `last` is at most its size.
        if (step == 0 || (Task(step).LeadsToNextSet() && step < last)) {
            Load(step, Task(step + 1).SetNo);
            Look(Format("-bare-set-{0}", Task(step + 1).SetNo));
        }
    }
}

TEST_F(DISABLED_DrawEpisode, sets) {
    HidePanels();
    for (int setNo = std::max(first, 1); setNo <= std::min(last, tasks.back()->SetNo); ++setNo) {
        Load(int(tasks.size()), setNo);
        Look(Format("-set-{0}", setNo));
    }
}

TEST_F(DISABLED_DrawEpisode, action) {
    HidePanels();
    for (int step = std::max(first, 1); step <= last; ++step) {
        // One task fewer than the step, so the item is still missing when its reveal starts.
        Load(step - 1, Task(step).SetNo);
        bool isOver = false;
        ShownEpisode().TriggerMapAction(Task(step).ActionId, [&] { isOver = true; });
        int frame = 0;
        const auto frames = episodeId <= 4 ? std::array{3, 8, 14, 22, 32, 44, 60, 120}     // a pop
                                           : std::array{24, 42, 49, 55, 62, 72, 90, 180};  // a fade-in
        for (const int next : frames) {
            // The frame numbers count from the start of the reveal, and one frame per picture is
            // left to Look: 2 steps before frame 3, then 4 before frame 8.
            engine->Step(next - std::exchange(frame, next) - 1);
            Look(Format("-task-{0}-{1}ms", Task(step).ActionId, next * 1000 / 60));
        }
        EXPECT_TRUE(engine->StepUntil([&] { return isOver; }));
    }
}

TEST_F(DISABLED_DrawEpisode, show) {
    HidePanels();
    Load(int(tasks.size()), 1);
    bool isOver = false;
    ShownEpisode().TriggerFinalMapAction(0, [&] { isOver = true; });
    for (int tenths = 7; !isOver && tenths < 300; tenths += 7) {
        // 41 frames and the one left to Look make 42, which is 0.7 seconds at 60 frames a second
        // and matches the 7 tenths added per round. The loop gives up at 30 seconds.
        engine->Step(41);
        Look(Format("-{0}ms", tenths * 100));
    }
    EXPECT_TRUE(isOver);
}
