#include "board/Level.h"
#include "board/boosters/BoosterService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "items/ItemBase.h"
#include "play_levels/HeadlessLevel.h"
#include "protocol/level/LevelData.pb.h"

// The tutorials of the first levels point at cells of these boards.

using Cells = std::set<std::pair<int, int>>;

static Cells GroupAt(int x, int y) {
    Cells cells;
    if (const auto group = MatchService::Instance().GetMatchGroup(*Level::Instance().Grid->Item(x, y)))
        for (const ItemBase* const item : group->MatchItems)
            cells.emplace(item->LogicalCell()->Coordinate.x, item->LogicalCell()->Coordinate.y);
    return cells;
}

static bool IsWanted(const Cell* cell) {
    const ItemBase* const item = cell ? cell->LogicalItem() : nullptr;
    return item && item->ItemType != ItemType::CubeItem && LevelGoalService::Instance().IsGoalAvailable(item->GoalType);
}

TEST(FirstLevels, OneHasAPairInTheMiddle) {
    HeadlessLevel level(1);
    EXPECT_TRUE(GroupAt(3, 3).contains({4, 3}));
}

TEST(FirstLevels, TwoTeachesRocketAndBombWithTheSameCubes) {
    HeadlessLevel level(2);
    Cells blue;
    for (const Cell* const cell : level.Grid().ExistingCells)
        if (cell->LogicalItem()->MatchType == MatchType::Blue) blue.emplace(cell->Coordinate.x, cell->Coordinate.y);
    EXPECT_EQ(blue,
              Cells({{2, 3}, {2, 4}, {2, 5}, {2, 6}, {2, 7}, {3, 2}, {4, 2}, {5, 2}, {6, 2}, {7, 2}, {5, 4}, {5, 5}}));

    level.Tap({2, 5});
    ASSERT_TRUE(level.RunUntilRest());
    const ItemBase* const rocket = level.Grid().Item(2, 3)->LogicalItem();
    ASSERT_TRUE(rocket && rocket->ItemType == ItemType::RocketItem);
    level.Tap({2, 3});
    ASSERT_TRUE(level.RunUntilRest());
    ASSERT_FALSE(level.IsOver());
    EXPECT_EQ(GroupAt(5, 2), Cells({{3, 2}, {4, 2}, {5, 2}, {5, 3}, {5, 4}, {6, 2}, {7, 2}}));
    level.Tap({5, 2});
    ASSERT_TRUE(level.RunUntilRest());
    const auto& cells = level.Grid().ExistingCells;
    EXPECT_TRUE(std::any_of(cells.begin(), cells.end(),
                            [](const Cell* cell) { return cell->LogicalItem()->ItemType == ItemType::BombItem; }));
}

TEST(FirstLevels, ThreeHasTheCubesOfAMagnet) {
    HeadlessLevel level(3);
    EXPECT_EQ(GroupAt(4, 4), Cells({{3, 3}, {3, 4}, {3, 5}, {4, 3}, {4, 4}, {4, 5}, {5, 3}, {5, 4}, {5, 5}}));
    const auto& cells = level.Grid().ExistingCells;
    const auto isYellow = [](const Cell* cell) { return cell->LogicalItem()->MatchType == MatchType::Yellow; };
    EXPECT_GE(std::count_if(cells.begin(), cells.end(), isYellow), 9 + 12);  // and a dozen for the magnet to find
}

TEST(FirstLevels, FiveGivesThePlaneSomethingToBomb) {
    HeadlessLevel level(5);
    const Grid& grid = level.Grid();
    EXPECT_EQ(grid.Item(3, 4)->LogicalItem()->ItemType, ItemType::CubeItem);  // where it lands
    for (const GridPoint target : {GridPoint{6, 1}, {7, 4}, {6, 7}}) {
        SCOPED_TRACE(testing::Message() << target.x << ", " << target.y);
        const Cell* const cell = grid.Item(target);
        EXPECT_TRUE(IsWanted(cell));
        EXPECT_GE(std::count_if(cell->MatchNeighbors.begin(), cell->MatchNeighbors.end(), IsWanted), 3);
    }
    EXPECT_EQ(Level::Instance().Data->planemachinetargets(0),
              1);  // the first special item fills the bar, since the tutorial waits for the plane
}

TEST(FirstLevels, NineElevenAndFourteenAreWorthABooster) {
    {
        HeadlessLevel level(9);
        EXPECT_TRUE(IsWanted(level.Grid().Item(4, 5)));
    }
    {
        HeadlessLevel level(11);
        const auto row = level.Grid().GetRow(4), column = level.Grid().GetColumn(4);
        EXPECT_GE(
            std::count_if(row.begin(), row.end(), IsWanted) + std::count_if(column.begin(), column.end(), IsWanted),
            10);
    }
    HeadlessLevel level(14);
    const auto isStuck = [&](int x, int y) {
        return level.Grid().Item(x, y)->LogicalItem()->ItemType == ItemType::CubeItem && GroupAt(x, y).empty();
    };
    for (int x = 0; x < level.Grid().Width; ++x)
        for (int y = 0; y < 4; ++y) EXPECT_TRUE(isStuck(x, y)) << x << ", " << y;
}
