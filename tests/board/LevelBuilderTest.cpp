/*
 * Covers the way from level data to a playable board: random item groups, items in cells,
 * rebuilding, the border and the item pools. Most tests start with a TestLevel, whose adjust
 * callback changes the level data before the board is built, and then call the builders and
 * services directly. Some need the level only for the services it sets up. Problems that are
 * handled without failing are checked through the log.
 */
#include "board/loading/LevelBuilder.h"

#include "app/ReadLog.h"
#include "app/pool/Pooling.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/MakeLevel.h"
#include "board/TestLevel.h"
#include "board/goals/GoalType.h"
#include "board/goals/GoalTypeCountService.h"
#include "board/grid/BorderBuilder.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/loading/LevelDataRules.h"
#include "board/loading/LevelDataService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Format.h"
#include "items/ItemBase.h"
#include "items/ItemGroupManager.h"

using namespace Data::Level;

/// "colour:ratio" of each record, sorted.
static std::string Records(const ItemGroup& group) {
    // Ratios are rounded to two decimals and each record ends with a space, hence the space at the
    // end of the expected text.
    std::vector<std::string> records;
    for (const ItemRatioData& record : group.ItemRatioList)
        records.push_back(Format("{0}:{1:F2} ", record.itemdata().color(), record.ratio()));
    // Sorting makes the comparison independent of the order in which groups were folded.
    std::sort(records.begin(), records.end());
    std::string text;
    for (const std::string& record : records) text += record;
    return text;
}

TEST(ItemGroups, AreFoldedIntoEachOther) {
    TestLevel level("r");
    // Group 6 enters group 5 with ratio 2, shared out by its own ratios 1 and 3: 2 * 1/4 = 0.5 and
    // 2 * 3/4 = 1.5. The empty group 7 adds nothing despite its ratio of 9, so the total is 0.5 +
    // 1.5 + 4 = 6.
    const auto groups = LevelBuilder::Instance().CreateItemGroups(MakeLevel(R"(
        GroupData { GroupId: 5 SelectableCount: 3
            ItemRatioData { ItemData { GroupId: 6 } Ratio: 2 } ItemRatioData { ItemData { GroupId: 7 } Ratio: 9 }
            ItemRatioData { ItemData { ItemType: 1 Color: 3 } Ratio: 4 } }
        GroupData { GroupId: 6 SelectableCount: 2
            ItemRatioData { ItemData { ItemType: 1 Color: 1 } Ratio: 1 } ItemRatioData { ItemData { ItemType: 1 Color: 2 } Ratio: 3 } }
        GroupData { GroupId: 7 }
        GroupData { GroupId: 8 SelectableCount: 2
            ItemRatioData { ItemData { ItemType: 1 Color: 1 } } ItemRatioData { ItemData { ItemType: 1 Color: 2 } }
            ItemRatioData { ItemData { ItemType: 1 Color: 3 } } })"));
    EXPECT_EQ(Records((*groups)[5]), "1:0.50 2:1.50 3:4.00 ");
    EXPECT_FLOAT_EQ((*groups)[5].TotalRatio, 6);
    // SelectableCount 2 keeps two of the three candidates.
    EXPECT_EQ((*groups)[8].ItemRatioList.size(), 2u);

    // With nothing to draw from, a level colour is used and the problem is logged once.
    for (int i = 0; i < 20; ++i) {
        const ItemData cube = (*groups)[7].GetRandomItemData();
        EXPECT_TRUE(cube.itemtype() == 1 && cube.color() >= 1 && cube.color() <= 3);
    }
    EXPECT_EQ(ReadLog("nothing left to draw").size(), 1u);
}

// Eight groups form a ring in which each refers 49 times to the next. Expanding that fully would
// multiply the records by 49 at each level, about 5.8 million after four, and would never end, so
// the folding has to stop at a limit.
TEST(ItemGroups, StayFiniteWhenTheyHoldEachOther) {
    TestLevel level("r");
    LevelData data;
    for (int id = 0; id < 8; ++id) {
        GroupData& group = *data.add_groupdata();
        group.set_groupid(id);
        for (int i = 0; i < 50; ++i) {
            auto* const inner = group.add_itemratiodata();
            inner->set_ratio(1);
            // The first candidate is a real cube, so that each group has something to draw; the
            // others, of type 0, stand for the next group.
            inner->mutable_itemdata()->set_itemtype(i == 0 ? 1 : 0);
            inner->mutable_itemdata()->set_color(1);
            inner->mutable_itemdata()->set_groupid((id + 1) % 8);
        }
        // All 50 candidates may be selected, so the selection doesn't hide the growth.
        group.set_selectablecount(50);
    }
    const auto groups = LevelBuilder::Instance().CreateItemGroups(data);
    size_t records = 0;
    for (const auto& [id, group] : groups->ItemGroups()) records += group->ItemRatioList.size();
    // This bounds the sum over all groups, not the size of a single one.
    EXPECT_LE(records, 20'000u);
    EXPECT_EQ((*groups)[0].GetRandomItemData().color(), 1);
}

TEST(ItemGroups, RespectTheRulesForCounts) {
    // The level carries a rule that allows one balloon on the board; the group built below by hand
    // is subject to it.
    TestLevel level("r/r", {.adjust = [](LevelData& data) {
                        auto* const rule = data.add_countofdata();
                        rule->set_goaltype(GoalType::BalloonGoal);
                        rule->set_amount(1);
                    }});
    // The 2 is the colour to fall back on when the group has nothing left to draw, as the last
    // check shows.
    ItemGroup group({2});
    ItemData balloon, cube;
    balloon.set_itemtype(ItemType::BalloonItem);
    cube.set_itemtype(ItemType::CubeItem);
    cube.set_color(1);
    group.AddItemRatio(balloon, 1000);
    group.AddItemRatio(cube, 1);
    // The balloon's 1000 isn't part of TotalRatio, because whether it may be drawn depends on the
    // count at the time of the draw.
    EXPECT_FLOAT_EQ(group.TotalRatio, 1);
    const auto draw = [&] {
        int balloons = 0;
        for (int i = 0; i < 50; ++i) balloons += group.GetRandomItemData().itemtype() == ItemType::BalloonItem;
        return balloons;
    };
    // With 1000 against 1, about 50 of 50 draws are balloons; the bound of 40 leaves ample room
    // for chance.
    EXPECT_GT(draw(), 40);
    GoalTypeCountService::Instance().IncreaseGoalType(GoalType::BalloonGoal);  // one is on the board
    EXPECT_EQ(draw(), 0);
    GoalTypeCountService::Instance().DecreaseGoalType(GoalType::BalloonGoal);
    // The count is back at 0 and the rule would allow a balloon again, so the 0 that follows comes
    // from the removal.
    group.RemoveItemRatio(GoalType::BalloonGoal);
    EXPECT_EQ(draw(), 0);
    // Takes out the cube of colour 1, the last record.
    group.RemoveItemRatio(GoalType::YellowCubeGoal);
    EXPECT_EQ(group.GetRandomItemData().color(), 2);
}

TEST(ItemBuilder, KeepsTheFirstOfTwoItemsInACell) {
    TestLevel level("r", {.adjust = [](LevelData& data) {
                        auto* const cell = data.mutable_columndata(0)->mutable_celldata(0);
                        // A copy, so changing its colour leaves the first item red.
                        ItemData second = cell->itemdata(0);
                        second.set_color(3);
                        *cell->add_itemdata() = second;
                    }});
    EXPECT_EQ(level.Picture(), "r");
    EXPECT_EQ(ReadLog("Trying to insert"),
              std::vector<std::string>{"Warning | Level: Trying to insert second item on the same cell at (0, 0)! "
                                       "Current item type: 1, new item type: 1"});
    // The refused item must not be counted for its goal either, or rules and goals would reckon
    // with a cube that isn't there.
    EXPECT_EQ(GoalTypeCountService::Instance().GetGoalTypeAmount(GoalType::BlueCubeGoal), 0);
    int cubes = 0;
    // Searches the scene objects as well, since a leftover second cube would not show in the
    // picture.
    for (ItemBase* item : level.Grid().Container->GetComponentsBelow<ItemBase>())
        cubes += item->ItemType == ItemType::CubeItem;
    EXPECT_EQ(cubes, 1);
}

TEST(ItemBuilder, LetsAnItemCreatedElsewhereFallIntoItsCell) {
    TestLevel level("./.");
    ItemData cube;
    cube.set_itemtype(ItemType::CubeItem);
    cube.set_color(4);
    // The position is relative to the cell. The cell owns the cube from the start, as the picture
    // shows, while the object still has 7 units to fall.
    ItemBase* const item = ItemBuilder::Instance().CreateItemInCell(level.At(0, 0), cube, Vec3(0, 7, 0));
    EXPECT_EQ(level.Picture(), "./g");
    EXPECT_EQ(item->GetLocalPosition(), Vec3(0, 7, 0));
    level.RunUntilSettled();
    EXPECT_EQ(item->GetLocalPosition(), Vec3(0, 0, 0));
}

TEST(LevelBuilder, StartsEveryBuildFromTheFile) {
    TestLevel level("r", {.moves = 12, .adjust = [](LevelData& data) {
                              data.set_leveltype(LevelType::Labyrinth);
                          }});  // the one with several boards
    LevelDataService& levels = LevelDataService::Instance();
    // Spoils the selected data in memory; the value must not survive the next build.
    levels.SelectedLevelData()->set_move(99);
    const SceneObject* const container = LevelBuilder::GridContainer();
    // The old session has to go before the board is rebuilt, and the new one is created on the
    // finished board.
    level.Level().DestroySession();
    LevelBuilder::Instance().BuildLevel();
    level.Level().CreateSession(LevelStartReason::PlayNextSubLevel);
    EXPECT_EQ(levels.SelectedLevelData()->move(), 12);
    // The container is reused, so pointers to it stay valid across builds.
    EXPECT_EQ(LevelBuilder::GridContainer(), container);
}

// A randomly damaged file is either rejected or can be built and played.
TEST(LevelBuilder, SurvivesAnyFile) {
    LevelData sound = MakeSmallLevel();
    sound.clear_version();  // invalid UTF-8 would only flood the console
    const std::string file = sound.SerializeAsString();
    // The fixed seed makes each run damage the same bytes, so a failure can be repeated.
    uint32_t seed = 7;
    // A linear congruential generator modulo 2^32. Its lowest bits repeat after short periods, so
    // they are shifted out before the remainder is taken.
    const auto random = [&](size_t below) { return size_t((seed = seed * 1664525u + 1013904223u) >> 8) % below; };
    int refused = 0, built = 0;
    for (int i = 0; i < 3000; ++i) {
        std::string bytes = file;
        // Overwrites one to three bytes, possibly the same one twice. In an assignment the right
        // side is evaluated first, so the order of the random draws is fixed.
        for (size_t hits = 1 + random(3); hits > 0; --hits) bytes[random(bytes.size())] = char(random(256));
        // About every fourth file is also cut off, to anything from 0 to size - 1 bytes.
        if (random(4) == 0) bytes.resize(random(bytes.size()));
        LevelData data;
        if (!data.ParseFromString(bytes) || !LevelDataRules::FindFault(data).empty()) {
            ++refused;
            continue;
        }
        // Playing is slow, so the first 100 accepted files are played and later ones are merely
        // counted.
        if (++built > 100) continue;
        // Omitted values are filled in after the check, as the builder expects complete data.
        LevelDataRules::Complete(data);
        TestLevel level("r", {.adjust = [&](LevelData& level) { level = data; }});
        level.Step(20);
        level.Tap(0, 0);
        level.Step(20);
    }
    // Both bounds make sure that the damage is neither so heavy nor so light that one of the two
    // paths goes untested.
    EXPECT_GT(refused, 500);
    EXPECT_GT(built, 50);
}

TEST(BorderBuilder, PutsATileOnEveryCorner) {
    TestLevel level(".../.#./...");
    BorderBuilder& border = BorderBuilder::Instance();
    border.CreateBorder(level.Grid());
    // Names the tile at the lower left corner of cell (x, y): the sprite name without "Border",
    // then x or y if it is flipped. Cells are centred on whole numbers, hence the half; tiles sit
    // 0.1 higher than the corner.
    const auto tileAt = [&](int x, int y) -> std::string {
        for (SpriteRenderer* tile : border.BorderObject()->GetComponentsBelow<SpriteRenderer>())
            if (Distance(tile->Object()->LocalPosition().XY(), Vec2(float(x) - 0.5f, float(y) - 0.4f)) < 0.01f)
                return std::string(tile->GetSprite()->Name().substr(6)) + (tile->IsFlippedX() ? "x" : "") +
                       (tile->IsFlippedY() ? "y" : "");
        return "none";
    };
    // The ones in a name match the number of cells that meet there: one at (0, 0), two at (1, 0)
    // and three at (1, 1) beside the hole. Mirrored corners share a sprite and differ in their
    // flips.
    EXPECT_EQ(tileAt(0, 0) + " " + tileAt(1, 0) + " " + tileAt(3, 0), "0001y 0011y 0001xy");
    EXPECT_EQ(tileAt(0, 1) + " " + tileAt(3, 1), "1010x 1010");
    EXPECT_EQ(tileAt(0, 3) + " " + tileAt(1, 3) + " " + tileAt(3, 3), "0001 0011 0001x");
    EXPECT_EQ(tileAt(1, 1) + " " + tileAt(2, 1) + " " + tileAt(1, 2) + " " + tileAt(2, 2), "0111x 0111 0111xy 0111y");

    SceneObject* const mask = border.CreateBorderMaskWithRect({0, 0}, {3, 1});
    int corners = 0;
    for (SpriteMask* tile : mask->GetComponentsBelow<SpriteMask>())
        corners += tile->GetSprite()->Name().starts_with("Border");
    // A rectangle of 3 x 1 cells has 4 x 2 corners.
    EXPECT_EQ(corners, 8);
    EXPECT_EQ(border.CreateBorderMask()->GetComponentsBelow<SpriteRenderer>().size(), 0u);
}

// The pool holds as many balloons as can be on the board at once.
TEST(GamePlayPools, FitTheLevel) {
    struct Case {
        int goal, rule, balloons, particles;
    };
    // Balloons are limited by the goal, by the 16 cells and by the rule: a goal of 40 gives 16, a
    // rule of 2 gives 2 and a rule of -1 gives none. There are as many particles as balloons, but
    // at most 8.
    const Case cases[] = {{12, 0, 12, 8}, {3, 0, 3, 3}, {40, 0, 16, 8}, {12, 2, 2, 2}, {12, -1, 0, 0}};
    for (const auto& [goal, rule, balloons, particles] : cases) {
        SCOPED_TRACE(testing::Message() << goal << " balloons, rule " << rule);
        TestLevel level("..../..../..../....",
                        {.goals = {{GoalType::BalloonGoal, goal}}, .adjust = [rule = rule](LevelData& data) {
                             // 0 stands for a level without a rule, not for a rule with amount 0.
                             if (rule == 0) return;
                             auto* const countOf = data.add_countofdata();
                             countOf->set_goaltype(GoalType::BalloonGoal);
                             countOf->set_amount(rule);
                         }});
        GamePlayPoolingService& pools = GamePlayPoolingService::Instance();
        pools.InitializeItemPools();
        const Asset<ItemResourcesObject>& resources = ResourcesService::Instance().LoadItemType("BalloonItem");
        // Pools are found by their template. The board is empty, so the whole pool is idle and the
        // idle count is its size.
        EXPECT_EQ(pools.IdleCount(*resources->ItemTemplate->GetComponent<IPoolable>()), balloons);
        ASSERT_FALSE(resources->Particles.empty());
        EXPECT_EQ(pools.IdleCount(*resources->GetParticle(0).Get()), particles);
    }
}
