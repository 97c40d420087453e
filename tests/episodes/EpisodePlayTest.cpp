/*
 * Runs the same checks on each episode: buying its tasks by touch from first to last, loading it
 * at intermediate steps, timing its reveals and measuring where its buttons lie. The tasks come in
 * the order of play, and the items seen on screen are turned into the same bits as the done tasks,
 * so the two can be compared directly. The play-through also follows the stars until the last
 * episode has used them up.
 */
#include "app/ReadLog.h"
#include "data/inventory/InventoryService.h"
#include "episodes/EpisodeGame.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "episodes/tasks/StarTaskService.h"

namespace {

constexpr int AllStars = 950;

// An item without parts is judged by its renderers, otherwise the parts decide. One that is only
// partly visible does not count as shown.
bool IsShown(const SetItem& item) {
    const std::vector<SceneObject*> parts = item.GetParts();
    return parts.empty() ? std::ranges::all_of(item.GetRenderers(), &SpriteRenderer::IsEnabled)
                         : std::ranges::all_of(parts, &SceneObject::IsActive);
}

DoneTasks ShownItems() {
    DoneTasks shown;
    // The index is raised before the item is added, so the first item stands for action 1.
    for (int index = 0; const Ref<SetItem>& item : ShownEpisode().SetItems)
        if (++index; IsShown(*item)) shown.Add(index);
    return shown;
}

class EveryEpisode : public EpisodeGame, public testing::WithParamInterface<int> {
protected:
    /// At level 951, with every star that the earlier episodes have left over.
    void OpenWithAllStars() {
        // Takes off what the earlier episodes cost. StoreEpisodeProgress adds the same sum to the
        // level again, so the level is 951 whichever episode is opened.
        int stars = AllStars;
        for (int finished = 1; finished < episodeId; ++finished)
            for (const StarActionData& task : StarTaskDataService::GetEpisodeCards(finished)) stars -= task.StarAmount;
        OpenEpisode(episodeId, 0, stars);
        ASSERT_EQ(InventoryService::Instance().CurrentLevel(), AllStars + 1);
    }

    // Declared before `tasks`, whose initializer needs it.
    const int episodeId = GetParam();
    const StarTaskList tasks = StarTaskMigrateUtil::GetOrderOfPlay(episodeId);
};

}  // namespace

TEST_P(EveryEpisode, IsPlayedThroughByTouch) {
    OpenWithAllStars();
    DoneTasks done;
    for (const StarActionData* const task : tasks) {
        SCOPED_TRACE(Format("task {0}", task->ActionId));
        ASSERT_EQ(ShownItems().Bits, done.Bits);
        const int stars = InventoryService::Instance().TaskStarCount();
        // Over the ten episodes, each kind of task is bought in both ways.
        ASSERT_NO_FATAL_FAILURE((task->ActionId + episodeId) % 3 ? BuyOnMap(task->ActionId) : BuyInDialog());
        // A fatal failure inside a helper only leaves that helper. The macro ends the test too,
        // instead of playing on from a broken state.
        ASSERT_NO_FATAL_FAILURE(FinishClaim(*task));
        ASSERT_EQ(InventoryService::Instance().TaskStarCount(), stars - task->StarAmount);
        done.Add(task->ActionId);
        if (!task->LeadsToNextSet()) continue;
        // Moving on to the next set must not change which items count as shown.
        ASSERT_EQ(ShownItems().Bits, done.Bits);
        if (task->SetNo == 1) Restart();  // the rest is played on sets that were loaded with their items
    }

    const bool isLast = episodeId == StarTaskDataService::MaxEpisodeNumber;
    // The stored id moves on even after the last episode, where the screen stays on the one just
    // finished.
    EXPECT_EQ(InventoryService::Instance().CurrentEpisodeId(), episodeId + 1);
    EXPECT_EQ(ShownEpisode().EpisodeNo, isLast ? episodeId : episodeId + 1);
    // One log line per task, so a reveal that ran twice would be noticed.
    EXPECT_EQ(ReadLog("Triggering map action").size(), tasks.size());
    if (isLast) {
        EXPECT_EQ(InventoryService::Instance().TaskStarCount(), 0);
        EXPECT_TRUE(StarTaskService::Instance().GetActiveTasks().empty());
    } else {
        EXPECT_EQ(ShownItems().Bits, 0);
        TapTask(1);
    }
    EXPECT_FALSE(StarTaskMigrateUtil::IsMigrationNeeded());
    ExpectNoErrors();
}

TEST_P(EveryEpisode, ShowsTheItemsOfTheDoneTasksWhenLoadedAtAnyStep) {
    OpenEpisode(episodeId);
    DoneTasks done;
    for (int doneCount = 1; doneCount < std::ssize(tasks); ++doneCount) {
        done.Add(tasks[size_t(doneCount - 1)]->ActionId);
        Reload(doneCount);
        EXPECT_EQ(ShownItems().Bits, done.Bits) << "after " << doneCount << " tasks";
    }
    ExpectNoErrors();
}

TEST_P(EveryEpisode, ReportsTheEndOfEachRevealAndOfItsFilmOnce) {
    OpenEpisode(episodeId);
    int ends = 0;
    for (const StarActionData* const task : tasks) {
        ShownEpisode().ShowSet(task->SetNo);
        ShownEpisode().TriggerMapAction(task->ActionId, [&] { ++ends; });
        // A reveal must last at least 0.9 seconds and end within the 2 that follow.
        engine->StepSeconds(0.9f);
        ASSERT_EQ(ends, 0) << "task " << task->ActionId << " ends before it is revealed";
        ASSERT_TRUE(engine->StepUntil([&] { return ends > 0; }, 2)) << task->ActionId;
        // Checks the count and resets it for the next task. Two reports in the same step would
        // give 2 and fail.
        ASSERT_EQ(std::exchange(ends, 0), 1);
    }
    ShownEpisode().TriggerFinalMapAction(0, [&] { ++ends; });
    ASSERT_TRUE(engine->StepUntil([&] { return ends > 0; }, 20));
    // Hiding the episode ends whatever still runs, so a callback left over from the film would be
    // counted a second time here.
    ShownEpisode().Show(false);
    EXPECT_EQ(ends, 1);
    ExpectNoErrors();
}

/// In the art's own units these bounds clear the panels and event icons on every screen shape.
TEST_P(EveryEpisode, KeepsItsButtonsClearOfThePanels) {
    OpenEpisode(episodeId);
    for (const StarActionData* const task : tasks) {
        ShownEpisode().ShowSet(task->SetNo);
        // Dividing by the episode's scale gives the art's units: at scale 0.5, a button at y = 2
        // lies at 4.
        const Vec2 place = ShownEpisode().SetItems[size_t(task->ActionId - 1)]->GetButtonPosition().XY() *
                           (1 / ShownEpisode().Object()->LocalScale().x);
        SCOPED_TRACE(Format("task {0} at {1}, {2}", task->ActionId, place.x, place.y));
        EXPECT_LE(place.y, 4.75f);
        EXPECT_GE(place.y, -3.45f);
        // More room to the sides is allowed low down: x = 3 passes at y = -3 but fails at y = 0.
        EXPECT_LE(std::abs(place.x), place.y > -2.85f ? 2.55f : 3.75f);
    }
}

// The end of testing::Range is exclusive, hence the + 1 to include the last episode.
INSTANTIATE_TEST_SUITE_P(Episodes, EveryEpisode, testing::Range(1, StarTaskDataService::MaxEpisodeNumber + 1),
                         testing::PrintToStringParamName());
