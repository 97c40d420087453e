#include "data/inventory/InventoryService.h"
#include "episodes/EpisodeGame.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/task_ui/EpisodeProgressPanel.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "episodes/tasks/StarTaskService.h"

using StarTaskRules = EpisodeGame;

/// Saved games are judged by these sums, and the flows rely on each set ending with its gift.
TEST(StarTaskTables, AddUpAndAgreeWithTheGifts) {
    const int costs[] = {8, 47, 78, 73, 152, 98, 118, 75, 147, 154};
    for (int episodeId = 1; episodeId <= StarTaskDataService::MaxEpisodeNumber; ++episodeId) {
        SCOPED_TRACE(episodeId);
        int cost = 0, doneCount = 0;
        std::vector<int> giftsByTask, giftsByTable;
        for (const StarActionData* const task : StarTaskMigrateUtil::GetOrderOfPlay(episodeId)) {
            cost += task->StarAmount;
            ++doneCount;
            if (task->HasGift()) giftsByTask.push_back(doneCount);
        }
        for (const StarGiftData& gift : StarTaskDataService::GetEpisodeGifts(episodeId))
            giftsByTable.push_back(gift.Position);
        EXPECT_EQ(cost, costs[episodeId - 1]);
        EXPECT_EQ(giftsByTask, giftsByTable);
    }
}

/// Blanks at an end push the words off the middle of their bar, and may make them smaller.
TEST(StarTaskTables, NoTextHasStrayBlanks) {
    const auto expectTidy = [](const std::string& text) {
        EXPECT_FALSE(text.starts_with(' ') || text.ends_with(' ') || text.find("  ") != text.npos)
            << '"' << text << '"';
    };
    for (int episodeId = 1; episodeId <= StarTaskDataService::MaxEpisodeNumber; ++episodeId)
        for (const StarActionData& task : StarTaskDataService::GetEpisodeCards(episodeId)) {
            expectTidy(task.Text);
            expectTidy(StarTaskDataService::GetSetInfoText(episodeId - 1, task.SetNo - 1));
        }
}

TEST(StarTaskTables, TheBarStopsShortOfAGiftUntilItIsReached) {
    const std::vector<float> widths = EpisodeProgressPanel::GetBarWidths(StarTaskDataService::GetEpisodeGifts(2));
    const float expected[] = {0, 0.4137f, 0.8274f, 1.2411f, 2.1549f, 2.8602f, 3.0656f, 3.771f};
    ASSERT_EQ(widths.size(), 15u);
    for (size_t done = 0; done < std::size(expected); ++done) EXPECT_NEAR(widths[done], expected[done], 0.001) << done;
    EXPECT_NEAR(widths.back(), 7.542f, 0.001);
}

TEST_F(StarTaskRules, MigrationGoesBackToTheStartOfASet) {
    OpenHome();
    const std::pair<int, TaskProgressStruct> cases[] = {
        {1, {1, 0, 0}},     {8, {1, 0, 7}},     {15, {2, 0, 6}},     {51, {2, 11, 6}},  {701, {9, 5, 18}},
        {915, {10, 14, 0}}, {916, {10, 14, 1}}, {950, {10, 14, 35}}, {951, {11, 0, 0}}, {954, {11, 0, 3}},
    };
    for (const auto& [level, progress] : cases) EXPECT_EQ(StarTaskMigrateUtil::Migrate(level, 0), progress) << level;
}

TEST_F(StarTaskRules, ASaveThatDoesNotAddUpIsRepairedAtTheStart) {
    struct Save {
        int episodeId;
        int64_t mask;
        int stars;
        bool operator==(const Save&) const = default;
    };
    const struct {
        const char* name;
        int level;
        Save before, after;
    } cases[] = {
        {"episode 0 at level 1", 1, {0, 0, 0}, {1, 0, 0}},
        {"episode 0", 23, {0, 0, 2}, {2, 0b1111, 2}},
        {"a task before its prerequisite", 15, {2, 0b10, 3}, {2, 0, 6}},
        {"too few stars", 15, {2, 0b1, 0}, {2, 0, 6}},
        {"more stars than levels", 5, {1, 0, 40}, {1, 0, 4}},
        {"consistent in mid-set", 15, {2, 0b1, 4}, {2, 0b1, 4}},
        {"an episode of a later version", 30, {14, 0b101, 7}, {14, 0b101, 7}},
    };
    OpenHome(120);
    for (const auto& [name, level, before, after] : cases) {
        SCOPED_TRACE(name);
        InventoryService::Instance().SetCurrentLevel(level);
        InventoryService::Instance().SetCurrentEpisodeId(before.episodeId);
        InventoryService::Instance().SetCurrentEpisodeActions(before.mask);
        InventoryService::Instance().SetTaskStarCount(before.stars);
        RestartAtHome();
        const InventoryService& stored = InventoryService::Instance();
        EXPECT_EQ((Save{stored.CurrentEpisodeId(), stored.CurrentEpisodeActions(), stored.TaskStarCount()}), after);
        EXPECT_EQ(ShownEpisode().EpisodeNo, std::min(after.episodeId, 10));
    }
    EXPECT_TRUE(StarTaskService::Instance().IsAllTasksCompleted());
}

TEST_F(StarTaskRules, AClaimIsRefusedUnlessTheTaskIsNextAndPaidFor) {
    OpenEpisode(4, 12, 11);  // the order of play is 12, 14, 13, 15, and both middle tasks cost 6
    StarTaskService& tasks = StarTaskService::Instance();
    EXPECT_FALSE(tasks.ClaimTask(12, "map"));
    EXPECT_FALSE(tasks.ClaimTask(13, "map"));
    EXPECT_TRUE(tasks.ClaimTask(14, "map"));
    EXPECT_FALSE(tasks.ClaimTask(13, "map"));
    EXPECT_EQ(tasks.GetCurrentStarAmount(), 5);

    OpenEpisode(1, 4, 20);
    EXPECT_TRUE(StarTaskService::Instance().ClaimTask(5, "map"));
    EXPECT_FALSE(StarTaskService::Instance().ClaimTask(1, "map")) << "it only reads as open until the celebration";
}

TEST_F(StarTaskRules, APlayerAtALevelHasSpentAllButTheLastStar) {
    const struct {
        int level, episodeId, doneCount, stars;
    } cases[] = {{3, 1, 0, 2}, {4, 1, 1, 1}, {9, 1, 4, 2}, {10, 2, 0, 1}, {1000, 11, 17, 49}};
    for (const auto& [level, episodeId, doneCount, stars] : cases) {
        SCOPED_TRACE(level);
        OpenHome(level);
        const StarTaskService& tasks = StarTaskService::Instance();
        EXPECT_EQ(tasks.CurrentEpisodeId, episodeId);
        EXPECT_EQ(tasks.GetCompletedTaskCount(), doneCount);
        EXPECT_EQ(tasks.GetCurrentStarAmount(), stars);
    }
}
