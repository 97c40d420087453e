/*
 * Checks which glove takes a match and which cells birds and generators throw at. Each test builds
 * a small board from text, with rows from top to bottom and y = 0 in the last one, and then asks
 * the service singletons about it. A TestLevel therefore has to be alive before Instance() is
 * used. Where the choice is random, the tests compare against a set of accepted results or against
 * properties of the list.
 */
#include "board/Level.h"
#include "board/TestLevel.h"
#include "board/goals/GoalType.h"
#include "board/grid/Grid.h"
#include "board/obstacles/BirdHouseItemControllerService.h"
#include "board/obstacles/GeneratorItemControllerService.h"
#include "board/obstacles/GloveItemControllerService.h"
#include "items/obstacles/collectors/GloveItem.h"
#include "protocol/level/ItemData.pb.h"

namespace {

TEST(ItemControllers, GlovesFillInOrderAndGoOffOneByOne) {
    TestLevel level("- -/Vr^1'2 Vr^1'1");
    // The digit after the quote gives the order: the glove at x = 1 has 1 and is active first,
    // though it was created second and so has id 1.
    auto& gloves = GloveItemControllerService::Instance();
    auto &second = dynamic_cast<GloveItem&>(*level.ItemAt(0, 0)),
         &first = dynamic_cast<GloveItem&>(*level.ItemAt(1, 0));
    const int secondId = 0, firstId = 1;  // in the order of their creation
    EXPECT_EQ(gloves.GetActiveItem(MatchType::Red), &first);
    first.StartCollectingItem();
    EXPECT_EQ(gloves.GetActiveItem(MatchType::Red), &second);
    second.StartCollectingItem();
    EXPECT_EQ(gloves.GetActiveItem(MatchType::Red), &second) << "the last one takes what comes too late";
    EXPECT_FALSE(gloves.CanBeCollected(MatchType::Blue));

    // Launching has its own queue, apart from filling: id 1 is next once queued, and id 0 after it
    // is taken out.
    gloves.EnqueueLaunch(firstId);
    EXPECT_EQ(gloves.NextExplodeId, firstId);
    gloves.DequeueLaunch();
    EXPECT_EQ(gloves.NextExplodeId, secondId);
    first.OnItemCollectCompleted();
    second.OnItemCollectCompleted();
    EXPECT_FALSE(gloves.CanBeCollected(MatchType::Red));
}

// ---- where thrown things land ----

static std::string Columns(const std::vector<GeneratorTarget>& targets) {
    // Joins the x of each target in list order, so targets at x = 1, 2 and 4 give "124". This is
    // unambiguous while boards have fewer than eleven columns.
    std::string columns;
    for (const GeneratorTarget& target : targets) columns += std::to_string(target.Cell->Coordinate.x);
    return columns;
}

TEST(ItemControllers, BirdsGoToTheTopOfTheBoardAndPreferCubes) {
    struct Case {
        const char* board;
        std::set<std::string> columns;
    };
    // On the first board, columns 2 and 4 have cubes on top and are in both accepted results; the
    // third bird goes to column 1 or 3. "224" on the second board means two targets in one column.
    for (const auto& [board, columns] :
         {Case{"c.r.g/bgbgb", {"124", "234"}}, {"ccyc#/cccc#/bgbgb", {"024", "124", "224", "234"}}, {"cc/cr", {"1"}}}) {
        TestLevel level(board);
        const std::string chosen = Columns(BirdHouseItemControllerService::Instance().GetEligibleCells());
        EXPECT_TRUE(columns.contains(chosen)) << board << ": " << chosen;
    }
}

TEST(ItemControllers, BirdsTurnToTheNearestFreeCell) {
    TestLevel level("rccc/ccc./rccy/cccc");
    struct Case {
        int x, y;
        GridPoint nearest;
    };
    // From (0, 2) the cubes at (0, 1) and (0, 3) are equally near and the upper one is expected.
    // From (2, 3) the answer is (3, 2), an empty cell.
    for (const auto& [x, y, nearest] :
         {Case{0, 0, {0, 1}}, {0, 2, {0, 3}}, {1, 0, {0, 1}}, {2, 0, {3, 1}}, {2, 3, {3, 2}}}) {
        const Cell* const cell = BirdHouseItemControllerService::Instance().GetNearestEligibleCell(level.At(x, y));
        ASSERT_TRUE(cell);
        EXPECT_EQ(cell->Coordinate, nearest) << x << "," << y;
    }
}

TEST(ItemControllers, GeneratorsSpareLargeGroupsAndThrowNoMoreThanIsNeeded) {
    TestLevel level("rrrrr/byccg/aaa.c", {.goals = {{GoalType::BalloonGoal, 10}}});
    const auto& generators = GeneratorItemControllerService::Instance();
    const auto targets = generators.GetRandomEligibleTargets();
    ASSERT_EQ(targets.size(), 9u);
    // The first four targets are b, y, g and the empty cell; the five connected reds of the row y
    // = 2 come last.
    for (size_t i = 0; i < targets.size(); ++i) EXPECT_EQ(targets[i].Cell->Coordinate.y == 2, i >= 4) << i;
    EXPECT_EQ(generators.GetNearestEligibleTargets({4, 1, 0}).front().Cell->Coordinate, (GridPoint{4, 1}));

    Data::Level::ItemData balloon;
    balloon.set_itemtype(ItemType::BalloonItem);
    // 10 are wanted and three a stand on the board, which leaves 7.
    EXPECT_EQ(generators.GetMaxGenerateCount(balloon), 7);
}

}  // namespace
