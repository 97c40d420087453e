/*
 * Hits items with single waves and reads what is left of them, on the board and in the goal, score
 * and coin services. A wave is an ExecuteBy object: calls that share one belong to the same hit,
 * while a new object is a new hit even with the same type and class. Boards are written as text
 * with the top row first, while coordinates count from the lower left corner. Several tests change
 * the level record before the level is built, since layers and variations are set there. Results
 * are read after the board has settled, unless the moment itself matters.
 */
#include "board/TestLevel.h"
#include "board/goals/GoalType.h"
#include "board/goals/GoalTypeCountService.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelScoreService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "items/ItemBase.h"
#include "items/Looks.h"
#include "items/obstacles/generators/MailboxItem.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "protocol/level/LevelData.pb.h"

using Class = ExecuteClass;
using Type = ExecuteType;

/// The record of the item in the lower left corner.
static void AdjustCorner(TestLevel::Options& options, std::function<void(Data::Level::ItemData&)> change) {
    // The change is moved into the stored function, because it runs later, when the level is built
    // from these options and this call has long returned.
    options.adjust = [change = std::move(change)](Data::Level::LevelData& level) {
        change(*level.mutable_columndata(0)->mutable_celldata(0)->mutable_itemdata(0));
    };
}

/// One row for each thing that an obstacle takes or refuses: what is left after each hit, then what its end was worth.
TEST(ItemHits, TakeLayersAndCountGoals) {
    struct Hit {
        Class hitClass;
        Type type;
        int layersLeft;
    };  // 0: gone
    const Hit match{Class::Match, Type::MatchRed, 0}, rocket{Class::Booster, Type::Rocket, 0},
        glove{Class::Automated, Type::Glove, 0};
    // The hit is taken by value, so the constants keep their 0, which means that the hit finishes
    // the item. A row writes leaves(match, 2) when two layers must remain.
    const auto leaves = [](Hit hit, int layers) {
        hit.layersLeft = layers;
        return hit;
    };
    const Hit blueMatch{Class::Match, Type::MatchBlue, 0}, tap{Class::User, Type::Touch, 0},
        hammer{Class::Booster, Type::HammerBooster, 0};
    struct Case {
        const char* item;
        int layers, goalType, score;
        std::vector<Hit> hits;
        int variation = 0;
    };
    // Reading one row: a coloured crate "C" with two layers keeps both after a blue match, drops
    // to one after a red match and is gone after a rocket. A glove takes all layers at once. The
    // two mailbox rows differ by variation: with 0, a match and a rocket leave it and a hammer
    // ends it; with 1, a match is enough.
    const Case cases[] = {
        {"a", 1, GoalType::BalloonGoal, 500, {match}},
        {"A", 1, GoalType::ColorBalloonGoal, 500, {leaves(blueMatch, 1), leaves(tap, 1), match}},
        {"A", 1, GoalType::ColorBalloonGoal, 500, {rocket}},
        {"c", 3, GoalType::CrateGoal, 500, {leaves(match, 2), leaves(rocket, 1), match}},
        {"c", 3, GoalType::CrateGoal, 500, {glove}},
        {"C", 2, GoalType::ColorCrateGoal, 500, {leaves(blueMatch, 2), leaves(match, 1), rocket}},
        {"C", 3, GoalType::ColorCrateGoal, 500, {glove}},
        {"k", 2, GoalType::None, 0, {leaves(match, 1), match}},
        {"f", 2, GoalType::FlowerGoal, 500, {leaves(match, 1), match}},
        {"f", 2, GoalType::FlowerGoal, 500, {glove}},
        {"G", 1, GoalType::GnomeGoal, 1000, {leaves(match, 1), rocket}},
        {"l", 2, GoalType::LanternGoal, 500, {leaves(match, 1), match}},
        {"j", 2, GoalType::JarGoal, 500, {leaves(match, 1), match}},
        {"m", 1, GoalType::MailboxGoal, 500, {leaves(match, 1), leaves(rocket, 1), hammer}},
        {"m", 1, GoalType::MailboxGoal, 500, {match}, 1},
        {"u", 2, GoalType::PiggyGoal, 1000, {leaves(match, 2), leaves(rocket, 1), match}},
        {"q", 3, GoalType::PomegranateGoal, 500, {leaves(match, 2), leaves(match, 1), match}},
        {"O", 4, GoalType::OysterGoal, 500, {leaves(match, 3), leaves(match, 2), leaves(match, 1), match}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.item);
        TestLevel::Options options;
        // The goal asks for two and one item is collected, so the count must end at 1 and the goal
        // is still open while the board settles.
        if (c.goalType != GoalType::None) options.goals = {{c.goalType, 2}};
        AdjustCorner(options, [&](Data::Level::ItemData& record) {
            record.set_layercount(c.layers);
            record.set_variation(c.variation);
        });
        TestLevel level(c.item, options);
        LevelScoreService::Instance().Enabled = true;
        // The first of the two calls may already finish the item, so the reference is tested
        // before each use.
        const Ref<ItemBase> item = level.ItemAt(0, 0);
        for (const Hit& hit : c.hits) {
            // One object serves both calls. Built inside the loop, it would be a second wave and
            // take a second layer.
            const ExecuteBy wave(hit.type, hit.hitClass);
            for (int again = 0; again < 2; ++again) {  // a wave that comes twice counts once
                if (!item) break;
                if (hit.type == Type::Glove)
                    item->TryExecuteByGlove(wave);
                else
                    item->TryExecute(wave);
            }
            level.Step(3);
            const ItemBase* const left = level.ItemAt(0, 0);
            // An empty cell counts as zero layers, which matches the 0 of a finishing hit.
            EXPECT_EQ(left ? left->LayerCount() : 0, hit.layersLeft) << EnumName(hit.type);
        }
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), ".");
        EXPECT_EQ(LevelScoreService::Instance().CurrentScore,
                  c.goalType == GoalType::OysterGoal ? 0 : c.score);  // no display to fly to
        if (c.goalType != GoalType::None) EXPECT_EQ(LevelGoalService::Instance().GetGoalCount(c.goalType), 1);
    }
}

TEST(ItemHits, FreeWhatACageHeldUnharmed) {
    TestLevel level("k", {.adjust = [](Data::Level::LevelData& data) {
                        auto* const items = data.mutable_columndata(0)->mutable_celldata(0)->mutable_itemdata();
                        // The cage record is copied to the second place before the first is turned
                        // into a red cube, so the list holds the cube below and the cage above.
                        items->Add()->CopyFrom(items->Get(0));
                        items->at(0).set_itemtype(ItemType::CubeItem);  // the cage is put over it
                        items->at(0).set_color(2);
                    }});
    // The cell reports the cage as its item; the cube is reachable only as the child of that cage
    // until it is freed.
    ItemBase* const cube = level.ItemAt(0, 0)->ChildItem();
    ASSERT_TRUE(cube);
    EXPECT_FLOAT_EQ(cube->Object()->LocalScale().x, 0.95f);

    const ExecuteBy wave(Type::Rocket, Class::Booster);
    level.At(0, 0).TryExecuteLogicalItem(wave);
    // This is the same wave again. Having broken the cage, it must not go on to hit the cube that
    // it has just set free.
    level.At(0, 0).TryExecuteLogicalItem(wave);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "r");
    EXPECT_EQ(level.ItemAt(0, 0), cube);
    EXPECT_FALSE(cube->ParentItem());
    EXPECT_FLOAT_EQ(cube->Object()->LocalScale().x, 1);
    // Once free, the cube hangs in the grid container like other items and no longer below the
    // cage.
    EXPECT_EQ(cube->Object()->Parent(), level.Grid().Container.Get());

    // A new wave of the same kind takes the cube, and the cell is empty before a frame has passed.
    level.At(0, 0).TryExecuteLogicalItem(ExecuteBy(Type::Rocket, Class::Booster));
    EXPECT_EQ(level.Picture(), ".");
}

TEST(ItemHits, PopBubblesOnlyUnderWhatIsHit) {
    struct Case {
        const char* item;
        Class hitClass;
        Type type;
        const char* floor;
    };
    // The last entry is the floor afterwards: "U" is a bubble that stayed, a dot one that popped.
    // An ordinary cube lets the hit through, and so does "R" under a bomb but not under a match.
    // An empty cell and a crate keep the bubble whole.
    const Case cases[] = {
        {"r", Class::User, Type::Touch, "."},     {".", Class::Booster, Type::Rocket, "U"},
        {"R", Class::Match, Type::MatchRed, "U"}, {"R", Class::Booster, Type::Bomb, "."},
        {"c", Class::Booster, Type::Bomb, "U"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.item) + " " + EnumName(c.type));
        TestLevel level(c.item, {.floor = "U"});
        // The floor alone is hit here. The item above is not, and merely decides whether the hit
        // reaches the bubble.
        level.At(0, 0).TryExecuteFloorItem(ExecuteBy(c.type, c.hitClass));
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(ItemLayer::Floor), c.floor);
    }
}

/// A flower stays open through the move that opened it; one that a hammer opened closes with the next move. Mailboxes
/// flip.
TEST(ItemHits, AreFollowedByWhatAMoveChanges) {
    TestLevel level("fyfp/rrbp/gbmo");
    ItemBase *const left = level.ItemAt(0, 2), *const right = level.ItemAt(2, 2);
    const auto* const mailbox = dynamic_cast<MailboxItem*>(level.ItemAt(2, 0));
    // Two layers mean a closed flower and one an open flower. The hammer is not a move, so nothing
    // closes until the tap below, which clears two reds beside the left flower and away from the
    // right one.
    right->TryExecute(ExecuteBy(Type::HammerBooster, Class::Booster));
    EXPECT_EQ(right->LayerCount(), 1);

    level.Tap(0, 1);
    level.RunUntilSettled();
    EXPECT_EQ(left->LayerCount(), 1);
    EXPECT_EQ(right->LayerCount(), 2);
    EXPECT_TRUE(mailbox->IsOpen());

    level.Tap(3, 1);  // beside the right one
    level.RunUntilSettled();
    // The cleared pair touched the right flower, so the two have changed places. Neither move was
    // next to the mailbox, which turns with each move all the same.
    EXPECT_EQ(left->LayerCount(), 2);
    EXPECT_EQ(right->LayerCount(), 1);
    EXPECT_FALSE(mailbox->IsOpen());
}

/// It closes while it falls, and lands before the closing animation has changed its picture.
TEST(ItemHits, LeaveAFlowerThatClosesInItsFallLookingClosed) {
    TestLevel level("f#/y#/rr/rr/r#");
    ItemBase* const flower = level.ItemAt(0, 4);
    flower->TryExecute(ExecuteBy(Type::HammerBooster, Class::Booster));
    level.Engine().StepSeconds(1);
    // The five connected reds go and leave a rocket at the tapped cell (1, 1). Three of them were
    // in column 0, so the flower falls from row 4 to row 1 while this same move closes it.
    level.Tap(1, 1);
    level.RunUntilSettled();
    level.Engine().StepSeconds(1);
    EXPECT_EQ(level.Picture(), ".#/.#/../fR/y#");
    EXPECT_EQ(flower->LayerCount(), 2);
    // The layer count tells what the rules see and the sprite names what is drawn. They could
    // differ if the landing cut the closing animation short, so both are checked.
    EXPECT_NE(Looks(*flower->Object()).find("FlowerBud"), std::string::npos) << Looks(*flower->Object());
}

TEST(ItemHits, StickAFallingJarToItsCell) {
    TestLevel level("j/./././././.");
    // A falling jar already belongs to the cell it will reach, so it is found at (0, 0) while it
    // is still drawn higher up. Hit just below a height of 3.4, it stays in row 3, the fourth from
    // the top.
    ASSERT_TRUE(level.Engine().StepUntil(
        [&] { return level.ItemAt(0, 0) && level.ItemAt(0, 0)->GetLocalPosition().y < 3.4f; }));
    level.ItemAt(0, 0)->TryExecute(ExecuteBy(Type::Rocket, Class::Booster));
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "./././j/././.");
}

/// Items that were falling behind it stay on the board or re-enter it.
TEST(ItemHits, StickAFallingJarBelowAHole) {
    TestLevel level("#/j/././.", {.endlessRefill = "b"});
    // The jar is hit just below 1.4 and stays in row 1, so the cell under it remains empty. Rows 2
    // and 3 are then filled by the items that were behind it.
    ASSERT_TRUE(level.Engine().StepUntil(
        [&] { return level.ItemAt(0, 0) && level.ItemAt(0, 0)->GetLocalPosition().y < 1.4f; }));
    level.ItemAt(0, 0)->TryExecute(ExecuteBy(Type::Rocket, Class::Booster));
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "#/b/b/j/.");
    // An item pushed back by the jar must not end up in the hole above the column.
    EXPECT_FALSE(level.At(0, 4).LogicalItem());
}

/// No coin is lost, even without a display to fly to. Two simultaneous waves collect a coin once.
TEST(ItemHits, CollectPartyCoins) {
    TestLevel level("$$");
    // Two different waves arrive in the same frame, so the guard against repeated waves does not
    // help: the coin itself must know that it is taken.
    for (const Type type : {Type::Rocket, Type::Bomb})
        level.At(0, 0).TryExecuteLogicalItem(ExecuteBy(type, Class::Booster));
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), ".$");
    EXPECT_EQ(LevelCoinPartyService::Instance().CurrentCoins, 1);
    EXPECT_EQ(GoalTypeCountService::Instance().GetGoalTypeAmount(GoalType::CoinGoal), 1);
}

/// The next attempt starts with intact items, whatever the last one interrupted.
TEST(ItemHits, EndWithTheAttempt) {
    const std::string start = "aAcCfGjlm/rgbuqOkrr";
    TestLevel level(start);
    // The level is kept for all rounds, so anything that one retry left behind would spoil the
    // next.
    for (const int wavesBefore : {1, 2, 3}) {
        for (int wave = 0; wave < wavesBefore; ++wave)
            for (Cell* cell : level.Grid().ExistingCells)
                cell->TryExecuteLogicalItem(ExecuteBy(Type::Rocket, Class::Booster));
        // One round of waves is followed by no frame at all, two by one frame and three by two, so
        // the retry cuts in at different stages of the breaking.
        level.Step(wavesBefore - 1);
        level.Retry();
        EXPECT_EQ(level.Picture(), start);
        // The picture is compared again after settling, because a callback left over from the last
        // attempt might act only some frames later.
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), start);
        EXPECT_EQ(level.ItemAt(6, 1)->LayerCount(), 2);  // the jar
        // The count and the visible layer are checked apart, as an item could come back with one
        // restored and not the other.
        EXPECT_TRUE(level.ItemAt(6, 1)->Object()->Find("Body/Jar/SecondLayer")->IsActiveInHierarchy());
    }
}

/// Missiles that are on their way count: only the last one needed finishes the item.
TEST(ItemHits, ArePredictedByMissiles) {
    TestLevel::Options options;
    AdjustCorner(options, [](auto& record) { record.set_layercount(2); });
    TestLevel level("c", options);
    ItemBase* const crate = level.ItemAt(0, 0);
    // The call both counts a missile and answers whether it is the finishing one. With two layers
    // the first leaves one, so it is false, and the second is true. After the reset the count
    // starts again and the answer is false.
    EXPECT_FALSE(crate->PlaneMachineHitAndPreHitCheck(nullptr));
    EXPECT_TRUE(crate->PlaneMachineHitAndPreHitCheck(nullptr));
    crate->ResetPlaneMachineHit();
    EXPECT_FALSE(crate->PlaneMachineHitAndPreHitCheck(nullptr));
}

TEST(ItemType, NamesItsRecords) {
    // Negative types and the end mark fall back to the placeholder name, while 1000 and 1001 have
    // names of their own.
    const std::pair<int, const char*> cases[] = {{-2, "PlaceholderItem"},
                                                 {-1, "PlaceholderItem"},
                                                 {1, "CubeItem"},
                                                 {15, "DoublePlaneMachineComboItem"},
                                                 {41, "WallItem"},
                                                 {48, "GiantKeyItem"},
                                                 {ItemType::EndOfList, "PlaceholderItem"},
                                                 {1000, "InvisibleItem"},
                                                 {1001, "CoinItem"}};
    for (const auto& [type, name] : cases) EXPECT_EQ(ItemTypeExtensions::ToItemName(type), name);
}
