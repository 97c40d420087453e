/*
 * Tests the groups that MatchService finds on a board: which combo a group of special items makes,
 * what a tap does to its neighbours, and which moves are hinted. Boards come from text, and the
 * state is read right after building, after a tap or between single steps. The hint tests depend
 * on that timing, since hints change as cubes land or get covered.
 */
#include "board/match/MatchGroup.h"

#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/match/MatchService.h"
#include "items/CubeItem.h"
#include "protocol/level/LevelData.pb.h"

TEST(Matches, ChooseTheComboOfTheHighestTwo) {
    struct Case {
        const char* items;
        // The defaults fit a plain pair; larger groups state both scores.
        int combo, planeScore = 2, extraScore = 0;
    };
    // The plane score equals the number of items in the group. The extra score sums up those
    // outside the chosen pair: the rocket in RBM gives 250, so the two rockets and the third bomb
    // in RBBRB give 250 + 250 + 500 = 1000.
    const Case cases[] = {
        {"RH", ItemType::DoubleRocketComboItem},
        {"RB", ItemType::BombRocketComboItem},
        {"BB", ItemType::DoubleBombComboItem},
        {"RM", ItemType::MagnetRocketComboItem},
        {"BM", ItemType::MagnetBombComboItem},
        {"MM", ItemType::DoubleMagnetComboItem},
        {"RP", ItemType::PlaneMachineRocketComboItem},
        {"BP", ItemType::PlaneMachineBombComboItem},
        {"MP", ItemType::PlaneMachineMagnetComboItem},
        {"PP", ItemType::DoublePlaneMachineComboItem},
        // the others add to its scores
        {"RBM", ItemType::MagnetBombComboItem, 3, 250},
        {"PMP", ItemType::DoublePlaneMachineComboItem, 3, 1000},
        {"RBBRB", ItemType::DoubleBombComboItem, 5, 1000},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.items);
        TestLevel level(c.items);
        // The cast yields null for a group that isn't a combo, which the assertion below catches
        // before it is used.
        const auto group =
            std::dynamic_pointer_cast<ComboMatchGroup>(MatchService::Instance().GetMatchGroup(level.At(0, 0)));
        ASSERT_TRUE(group);
        EXPECT_EQ(group->ComboItemType, c.combo);
        EXPECT_EQ(group->ComboPlaneMachineScore, c.planeScore);
        EXPECT_EQ(group->ComboExtraItemScore, c.extraScore);
    }
}

/// An item is hit once, however many cubes of the group it touches.
TEST(Matches, HitWhatLiesBesideThemOnce) {
    // The c at (1, 1) touches three cubes of the group, to its left, right and below. With three
    // layers it survives and shows how often it was hit: one hit leaves 2, three would leave none.
    TestLevel level("rcr/rrr", {.adjust = [](auto& data) {
                        data.mutable_columndata(1)->mutable_celldata(1)->mutable_itemdata(0)->set_layercount(3);
                    }});
    level.Tap(0, 0);
    EXPECT_EQ(level.ItemAt(1, 1)->LayerCount(), 2);
    level.RunUntilSettled();
    EXPECT_EQ(LevelMoveService::Instance().MovesDone, 1);
}

TEST(Hints, TellWhichMovesAreLeft) {
    using namespace MatchState;
    struct Case {
        const char* board;
        // Flags that can be combined: rR/rB has two reds, single specials and a pair of them, so
        // three are set.
        int state;
    };
    // In the first board equal colours touch only diagonally, which is no match. A lone special
    // item already counts as a move, as in rR/gb.
    for (const auto& [board, state] : {Case{"rg/gr", None},
                                       {"rg/rb", CubeItemMatchExist},
                                       {"rR/gb", SpecialItemExist},
                                       {"rR/rB", CubeItemMatchExist | SpecialItemExist | SpecialItemComboExist},
                                       {"cc", None}}) {
        TestLevel level(board);
        EXPECT_EQ(StateService::Instance().MatchState, state) << board;
    }
}

TEST(Hints, WaitForTheLastCubeToLand) {
    // The cube in the last column falls three cells to complete the row. The four others form a
    // group from the start but must stay unhinted until then.
    TestLevel level("####r/####./####./rrrr.");
    const auto hinted = [&] {
        int count = 0;
        // The static_cast checks nothing, so all five bottom cells must hold cubes from the start,
        // the one still falling included.
        for (int x = 0; x < 5; ++x) count += static_cast<const CubeItem*>(level.ItemAt(x, 0))->IsHinted;
        return count;
    };
    while (StateService::Instance().FallExist) {
        ASSERT_EQ(hinted(), 0);
        level.Step();
    }
    EXPECT_EQ(hinted(), 5);
}

TEST(Hints, EndWhenIvyCoversACube) {
    TestLevel level("rrrrr");
    // The reference is used again after the ivy is added, which works because the cube stays in
    // the cell underneath it.
    const auto& cube = dynamic_cast<const CubeItem&>(*level.ItemAt(2, 0));
    EXPECT_TRUE(cube.IsHinted);
    Data::Level::ItemData ivy;
    ivy.set_itemtype(ItemType::IvyItem);
    ItemBuilder::Instance().CreateItemInCell(level.At(2, 0), ivy);
    // The hint is taken back in the next step, not by the creation of the ivy itself.
    level.Step();
    EXPECT_FALSE(cube.IsHinted);
}
