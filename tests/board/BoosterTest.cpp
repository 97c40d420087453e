#include "app/camera/CameraService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/boosters/BoosterService.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/InventoryType.h"
#include "engine/render/SpriteRenderer.h"
#include "items/ItemBase.h"

namespace {

class Boosters : public testing::Test {
protected:
    static void Open(InventoryType boosterType, int amount = 1) {
        BoosterService::Instance().InitializeBoosters();
        InventoryService::Instance().AddItemAmount(boosterType, amount);
        BoosterService::Instance().SelectBooster(boosterType);
        ASSERT_EQ(BoosterService::Instance().SelectedBoosterType(), boosterType);
    }
};

TEST_F(Boosters, TheHammerTakesOneItemAndNoMove) {
    TestLevel level("rgbb/grrg", {.shuffles = true});
    const int moves = LevelMoveService::Instance().MovesLeft(),
              hammers = InventoryService::Instance().GetItemAmount(InventoryType::Hammer);
    Open(InventoryType::Hammer);
    level.Tap(0, 0);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), ".gbb/rrrg");
    EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), moves);
    EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Hammer), hammers);
    EXPECT_FALSE(BoosterService::Instance().IsBoosterSelected());
}

/// It breaks what holds or covers a bird, but not the bubble under one.
TEST_F(Boosters, TheHammerIsKeptWhereABirdWouldTakeTheHit) {
    for (const auto& [bird, isSpent] :
         {std::pair("d", false), {"dU", false}, {"dk", true}, {"dx", true}, {"dv", true}}) {
        SCOPED_TRACE(bird);
        TestLevel level(std::string("y y ") + bird + "/b g c", {.shuffles = true});
        Open(InventoryType::Hammer);
        const int hammers = InventoryService::Instance().GetItemAmount(InventoryType::Hammer);
        level.Tap(2, 1);
        level.RunUntilSettled();
        EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Hammer), hammers - isSpent);
        EXPECT_EQ(BoosterService::Instance().IsBoosterSelected(), !isSpent);
        EXPECT_EQ(level.Picture(), "yyd/bgc");
        BoosterService::Instance().DeselectBooster();
    }
}

TEST_F(Boosters, TheHammerStaysOnTheScreenInTheOuterColumns) {
    TestLevel level("rgbrgbrgb/rgbrgbrgb", {.shuffles = true});
    for (const int column : {0, 8}) {
        Open(InventoryType::Hammer);
        const auto* const hammer = BoosterService::Scope()
                                       ->ScopeObject()
                                       ->Find("HammerBooster/Container/Hand/Hammer")
                                       ->GetComponent<SpriteRenderer>();
        level.Tap(column, 0);
        for (int frame = 0; frame < 150; ++frame) {
            level.Step();
            if (!hammer->Object()->IsActiveInHierarchy()) continue;
            const float middle = (hammer->Bounds().min.x + hammer->Bounds().max.x) / 2;
            ASSERT_LT(std::abs(middle), CameraService::Instance().ScreenWidth / 2) << column << " in frame " << frame;
        }
    }
}

TEST_F(Boosters, TheWreckingBallRunsAlongRowAndColumnInWaves) {
    const std::string before = "gbgrr/gbgbg/bgbgb/gbgbg";
    TestLevel level(before, {.shuffles = true});
    Open(InventoryType::AnvilAndGlove);
    level.Tap(1, 1);
    ASSERT_TRUE(level.Engine().StepUntil([&] { return level.Picture() != before; }, 2));
    // A quarter of a cell each frame.
    EXPECT_EQ(level.Picture(), "gbgrr/gbgbg/b.bgb/gbgbg");
    level.Step(3);
    EXPECT_EQ(level.Picture(), "gbgrr/g.gbg/...gb/g.gbg");
    level.Step(4);
    EXPECT_EQ(level.Picture(), "g.grr/g.gbg/....b/g.gbg");
    level.Step(4);
    EXPECT_EQ(level.Picture(), "g.grr/g.gbg/...../g.gbg");
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "...../g.grr/g.gbg/g.gbg");
}

TEST_F(Boosters, TheWreckingBallIsAsFastInLongFrames) {
    for (const float frame : {1 / 60.0f, 1 / 30.0f, 0.05f}) {
        SCOPED_TRACE(frame);
        TestLevel level("gbgbgbgrr/bgbgbgbgb/gbgbgbgbg", {.shuffles = true});
        Open(InventoryType::AnvilAndGlove);
        level.Tap(0, 1);
        const auto secondsUntil = [&](int x) {
            float seconds = 0;
            for (; seconds < 3 && level.ItemAt(x, 1); seconds += frame) level.Engine().StepUneven(frame);
            return seconds;
        };
        secondsUntil(0);
        EXPECT_NEAR(secondsUntil(8), 8 / 15.0f, 1.1f * frame);  // 15 cells a second
    }
}

/// The first ball is still on its way out when the board is free again.
TEST_F(Boosters, ASecondWreckingBallSwingsToItsEnd) {
    TestLevel level("gbgrr/gbgbg/bgbgb/gbgbg", {.shuffles = true});
    Open(InventoryType::AnvilAndGlove, 2);
    const SceneObject* const ball =
        BoosterService::Scope()->ScopeObject()->Find("WreckingBallBooster/Container/Crane/Arm/Ball");
    ASSERT_TRUE(ball);
    const auto strike = [&](int x, int y) {
        level.Tap(x, y);
        EXPECT_TRUE(level.Engine().StepUntil([&] { return !level.ItemAt(x, y); }, 2));
        return ball->IsActiveInHierarchy() ? ball->Position().XY() - BareBoard::PlaceOf(level.At(x, y)) : Vec2(99, 99);
    };
    const Vec2 first = strike(1, 1);
    ASSERT_TRUE(level.Engine().StepUntil([] { return !StateService::Instance().IsAnyLockActive(); }, 3));
    ASSERT_TRUE(ball->IsActiveInHierarchy());
    BoosterService::Instance().SelectBooster(InventoryType::AnvilAndGlove);
    EXPECT_LT(Distance(strike(2, 1), first), 0.5f);  // the board shakes
    level.Engine().StepSeconds(3);
    EXPECT_FALSE(ball->IsActiveInHierarchy());
}

TEST_F(Boosters, ADiceIsKeptWhereNothingCanBeShuffled) {
    TestLevel level("R#g/#b#", {.shuffles = true});
    Open(InventoryType::Dice);
    const int dice = InventoryService::Instance().GetItemAmount(InventoryType::Dice);
    level.Tap(1, 0);
    EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Dice), dice);
    EXPECT_TRUE(BoosterService::Instance().IsBoosterSelected());
    BoosterService::Instance().DeselectBooster();
    level.RunUntilSettled();
}

TEST_F(Boosters, ANewAttemptInMidSwingLeavesNoLockBehind) {
    for (const InventoryType type : {InventoryType::Hammer, InventoryType::AnvilAndGlove, InventoryType::Dice}) {
        TestLevel level("rgbg/grbr/grgr", {.shuffles = true});
        Open(type);
        level.Tap(1, 1);
        level.Step(20);
        EXPECT_TRUE(StateService::Instance().LogicLock.IsLocked());
        level.Retry();
        EXPECT_FALSE(StateService::Instance().IsAnyLockActive());
        EXPECT_EQ(level.Picture(), "rgbg/grbr/grgr");
        level.Tap(0, 0);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), ".gbg/.rbr/rrgr");
    }
}

TEST_F(Boosters, OnlyPaidBoostersAreRefunded) {
    TestLevel level("rgbbrr/grbbrr/grbbrr", {.shuffles = true});
    auto& inventory = InventoryService::Instance();
    BoosterService::Instance().InitializeBoosters();
    BoosterService::Instance().SetBoosterFreeForSession(InventoryType::Hammer);
    const int free = inventory.GetItemAmount(InventoryType::Hammer);
    BoosterService::Instance().SelectBooster(InventoryType::Hammer);
    level.Tap(0, 0);
    level.RunUntilSettled();
    BoosterService::Instance().GiveBackUsedBoosters();
    EXPECT_EQ(inventory.GetItemAmount(InventoryType::Hammer), free);

    Open(InventoryType::AnvilAndGlove);
    level.Tap(1, 0);
    level.RunUntilSettled();
    const int left = inventory.GetItemAmount(InventoryType::AnvilAndGlove);
    BoosterService::Instance().GiveBackUsedBoosters();
    EXPECT_EQ(inventory.GetItemAmount(InventoryType::AnvilAndGlove), left + 1);

    level.Retry();  // what the last attempt has used is lost
    inventory.AddUnlimitedAmount(InventoryType::UnlimitedWreckingBall, 600);
    Open(InventoryType::AnvilAndGlove);
    const int unlimited = inventory.GetItemAmount(InventoryType::AnvilAndGlove);
    level.Tap(1, 0);
    level.RunUntilSettled();
    BoosterService::Instance().GiveBackUsedBoosters();
    EXPECT_EQ(inventory.GetItemAmount(InventoryType::AnvilAndGlove), unlimited);
}

TEST_F(Boosters, SpecialItemsBoughtInPlayLandOnCubes) {
    TestLevel level("rgbrg/grbgr/rgrbg/bgrrb", {.shuffles = true});
    InventoryService::Instance().AddItemAmount(InventoryType::Bomb, 1);
    const int bombs = InventoryService::Instance().GetItemAmount(InventoryType::Bomb);
    SpecialItemBoosterService::Instance().PopulateInGamePrelevelBooster(InventoryType::Bomb);
    level.RunUntilSettled();
    const std::string picture = level.Picture();
    EXPECT_EQ(std::count(picture.begin(), picture.end(), 'B'), 1) << picture;
    EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Bomb), bombs - 1);
}

/// The refill brings it after the first move.
TEST_F(Boosters, GivenSpecialItemsWaitForACube) {
    for (const auto& [board, refill, after] :
         {std::tuple("R/c", "", "./."), {"R/c", "y", "./B"}, {"R/c", "yg", "B/B"}, {"y/c", "", "B/c"}}) {
        SCOPED_TRACE(std::string(board) + " then " + refill);
        TestLevel level(board, {.refill = {refill}});
        bool isCompleted = false;
        SpecialItemBoosterService::Instance().TryPopulateDirectorsFavorBoosters(
            {ItemType::BombItem, ItemType::BombItem}, [&] { isCompleted = true; });
        level.RunUntilSettled();
        EXPECT_TRUE(isCompleted);
        if (*board == 'R') level.Tap(0, 1);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), after);
    }
}

/// Neither an item that isn't placed yet nor a cube that waits to be covered stays on the next board.
TEST_F(Boosters, LeaveNothingToTheNextAttempt) {
    for (const int frames : {10, 30, 60}) {
        for (const bool isPrelevel : {false, true}) {
            SCOPED_TRACE(testing::Message() << (isPrelevel ? "chosen, " : "bought, ") << frames << " frames");
            TestLevel level("rgb/grb");
            if (isPrelevel)
                SpecialItemBoosterService::Instance().PopulateInGamePrelevelBooster(InventoryType::Bomb);
            else
                SpecialItemBoosterService::Instance().PopulateEgoBoosters({ItemType::BombItem, ItemType::RocketItem});
            level.Step(frames);
            level.Retry();
            EXPECT_EQ(level.Grid().Container->GetComponentsBelow<ItemBase>(Inactive::Include).size(), 6u);
        }
    }
}

}  // namespace
