#include "board/goals/GoalType.h"

#include "items/ItemType.h"
#include "protocol/level/ItemData.pb.h"

TEST(GoalTypes, ConvertBothWays) {
    const auto goalOf = [](int itemType, int color = 0) {
        Data::Level::ItemData item;
        item.set_itemtype(itemType);
        item.set_color(color);
        return GoalTypeExtensions::ToGoalType(item);
    };
    for (int type = -1; type <= 1001; ++type)
        if (const int goal = goalOf(type); goal != GoalType::None)
            EXPECT_EQ(GoalTypeExtensions::ToItemType(goal), type);
    for (const auto& [first, last] : {std::pair(GoalType::BalloonGoal, GoalType::KeyGoal),
                                      {GoalType::RocketGoal, GoalType::PlaneGoal},
                                      {GoalType::CoinGoal, GoalType::CoinGoal}})
        for (int goal = first; goal <= last; ++goal)
            EXPECT_NE(GoalTypeExtensions::ToItemType(goal), ItemType::PlaceholderItem) << goal;
    EXPECT_EQ(goalOf(ItemType::GiantKeyItem), 37);
    EXPECT_EQ(goalOf(ItemType::CoinItem), 1001);
    for (const int none : {ItemType::CageItem, ItemType::CannonItem, ItemType::DoubleBombComboItem})
        EXPECT_EQ(goalOf(none), -1);

    for (int color = 0; color <= 7; ++color) {
        const int goal = goalOf(ItemType::CubeItem, color);
        EXPECT_EQ(goal, color >= 1 && color <= 6 ? color + 9 : -1);
        EXPECT_EQ(GoalTypeExtensions::ToGoalType(MatchType(color)), goal);
        if (goal == -1) continue;
        EXPECT_EQ(GoalTypeExtensions::ToItemType(goal), 1);
        EXPECT_EQ(GoalTypeExtensions::ToMatchType(goal), MatchType(color));
    }
    EXPECT_EQ(GoalTypeExtensions::ToItemType(0), -1);
    EXPECT_EQ(GoalTypeExtensions::ToMatchType(GoalType::BalloonGoal), MatchType::None);
}
