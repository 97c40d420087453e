#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/goals/GoalType.h"
#include "board/grid/Grid.h"
#include "engine/render/SpriteRenderer.h"
#include "items/ItemBase.h"
#include "protocol/level/LevelData.pb.h"

/// One frame decides where a whole column goes. On the way nothing overtakes or touches what is below it.
TEST(Falls, MoveAColumnAtOnceAndKeepItApart) {
    TestLevel level("y/b/g/./.", {.refill = {"ro"}});
    ASSERT_EQ(level.Picture(), "o/r/y/b/g");
    EXPECT_GE(level.ItemAt(0, 4)->GetLocalPosition().y - level.ItemAt(0, 3)->GetLocalPosition().y, 1.5f);
    for (; StateService::Instance().FallExist; level.Step())
        for (int y = 1; y < 5; ++y)
            ASSERT_GE(level.ItemAt(0, y)->GetLocalPosition().y - level.ItemAt(0, y - 1)->GetLocalPosition().y, 0.999f)
                << y;
    for (int y = 0; y < 5; ++y) {
        EXPECT_EQ(level.ItemAt(0, y)->GetLocalPosition().y, float(y));
        EXPECT_EQ(level.ItemAt(0, y)->PhysicalCell(), &level.At(0, y));
    }
}

TEST(Falls, WaitForLocks) {
    enum Lock { OfTheCell, AgainstPassing, OfTheBoard };
    struct Case {
        Lock lock;
        int row;
        const char* meanwhile;
    };
    // Green goes and makes room below red.
    for (const auto& [lock, row, meanwhile] : {Case{OfTheCell, 0, "./r/."},
                                               {OfTheCell, 1, "r/./."},
                                               {AgainstPassing, 0, "././r"},
                                               {AgainstPassing, 1, "./r/."},
                                               {OfTheBoard, 0, "r/./."}}) {
        SCOPED_TRACE(testing::Message() << lock << " in row " << row);
        TestLevel level("r/g/g");
        Cell& cell = level.At(0, row);
        LockCounter& counter = lock == OfTheCell        ? cell.FallLockCounter
                               : lock == AgainstPassing ? cell.FallLockInclusiveCounter
                                                        : StateService::Instance().FallLock;
        counter.Increase();
        level.Tap(0, 0);
        level.Engine().StepSeconds(1);
        EXPECT_EQ(level.Picture(), meanwhile);
        counter.Decrease();
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), "././r");
    }
}

TEST(Falls, PauseAboveACellThatIsLockedMeanwhile) {
    TestLevel level("r/./././.");
    const ItemBase* const cube = level.ItemAt(0, 0);
    int landings = 0;
    const Subscription ended = cube->ItemFall->OnFallEnded.Subscribe([&](float) { ++landings; });
    level.At(0, 0).FallLockCounter.Increase();
    level.Engine().StepSeconds(1);
    EXPECT_EQ(cube->GetLocalPosition().y, 1);
    EXPECT_EQ(landings, 1);
    level.At(0, 0).FallLockCounter.Decrease();
    level.RunUntilSettled();
    EXPECT_EQ(cube->GetLocalPosition().y, 0);
    EXPECT_EQ(landings, 2);
}

/// A magnet's ray and a broken jar stop what falls. All that comes behind it stays in order, items of two cells too,
/// and whatever covers the cells below.
TEST(Falls, CanBeStoppedOnTheWay) {
    struct Case {
        const char *before, *covers, *after;
    };
    for (const auto& [before, covers, after] : {Case{"p/b/./K/r/././.", "", "./././p/b/K/K/r"},
                                                {"p/b/./K/y/r/././.", "", "./././p/b/K/K/y/r"},
                                                {"p/b/y/r/././.", "././././x/x/.", "./././p/b/y/r"},
                                                {"p/b/y/r/././.", "./x/x/x/x/x/x", "./././p/b/y/r"}}) {
        SCOPED_TRACE(std::string(before) + " behind " + covers);
        TestLevel level(before, {.ceil = covers});
        ItemBase* const cube = level.At(0, 0).LogicalItemWithoutCeilItem();
        ASSERT_TRUE(level.Engine().StepUntil([&] { return cube->PhysicalCell() == &level.At(0, 2); }));
        cube->ItemFall->StopFallAndStickToCell();
        EXPECT_EQ(cube->LogicalCell(), &level.At(0, 2));
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), after);
    }
}

/// Above a hole an item lands while those below it still fall. One that is stopped then sends it back up.
TEST(Falls, LeaveNothingDrawnInTheCellOfAnother) {
    TestLevel level("y/b/r/./#/./.");
    ItemBase* const stopped = level.ItemAt(0, 0);
    const ItemBase* const landed = level.ItemAt(0, 3);
    ASSERT_TRUE(level.Engine().StepUntil([&] { return landed->GetLocalPosition().y == 3; }));
    const auto ray = stopped->PhysicalCell()->FallLockCounter.Hold();
    stopped->ItemFall->StopFallAndStickToCell();
    level.Engine().StepSeconds(1);
    EXPECT_EQ(level.Picture(), "././y/b/#/r/.");
    for (const int y : {1, 3, 4}) EXPECT_EQ(level.ItemAt(0, y)->GetLocalPosition().y, float(y));
}

TEST(Falls, BringKeysBehindCoversToo) {
    for (const char* const cover : {"x", "v"}) {
        TestLevel level("./K/r/r/./.", {.ceil = std::string("./././") + cover + "/./."});
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), "././K/K/r/r") << cover;
    }
}

TEST(Falls, EndAboveWhatStandsStill) {
    TestLevel level("g/c/r/r",
                    {.endlessRefill = "b", .adjust = [](auto& data) {
                         data.mutable_columndata(0)->mutable_celldata(2)->mutable_itemdata(0)->set_layercount(2);
                     }});
    level.Tap(0, 0);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "g/c/./.");
}

/// The limit applies however likely the items are. Items listed for a column still enter.
TEST(Fills, BringNoMoreGoalItemsThanAreAskedFor) {
    TestLevel level(
        "a/././././././.",
        {.goals = {{GoalType::BalloonGoal, 3}}, .refill = {"ra"}, .endlessRefill = "ab", .adjust = [](auto& data) {
             data.mutable_groupdata(0)->mutable_itemratiodata(0)->set_ratio(100'000);
         }});
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "b/b/b/b/a/a/r/a");
}

TEST(Falls, NewItemsAreMaskedOnlyUntilTheyAreOnTheBoard) {
    TestLevel level("gb/rr", {.refill = {"y", "p"}});
    level.Tap(0, 0);
    ASSERT_TRUE(level.Engine().StepUntil([&] { return level.Picture() == "yp/gb"; }));
    const SpriteRenderer& fresh = *level.ItemAt(0, 1)->SpriteRenderers()[0];
    EXPECT_EQ(fresh.GetMaskInteraction(), MaskInteraction::Inside);
    EXPECT_EQ(level.ItemAt(0, 0)->SpriteRenderers()[0]->GetMaskInteraction(), MaskInteraction::None);
    level.RunUntilSettled();
    EXPECT_EQ(fresh.GetMaskInteraction(), MaskInteraction::None);  // or it would be cut off on its way to a goal
}
