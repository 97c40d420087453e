/*
 * Checks a cube through what surrounds its life on the board: the hint it shows for its group, its
 * flight to a goal and its return to the pool. The tests drive the cube or its animation directly,
 * let frames pass, and then read sprites, positions, locks and pool counts. Flights share one
 * settings object built from the whole group, which decides when each column leaves.
 */
#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/grid/Grid.h"
#include "engine/render/SpriteRenderer.h"
#include "items/CubeItem.h"
#include "items/collect/CubeCollectAnimation.h"

TEST(CubeItem, ShowsWhatItsGroupWouldMake) {
    TestLevel level("b");
    auto* const cube = static_cast<CubeItem*>(level.ItemAt(0, 0));
    struct Case {
        int hintSize;
        const char* sprite;
    };
    // One cube goes through all sizes in turn, so each row must also replace what the row before
    // it left. The final 0 checks the way back from the magnet hint to the plain sprite.
    for (const auto& [hintSize, sprite] : {Case{4, "CubeBlue"},
                                           {5, "CubeBlueHintRocket"},
                                           {6, "CubeBlueHintRocket"},
                                           {7, "CubeBlueHintBomb"},
                                           {8, "CubeBlueHintBomb"},
                                           {9, "CubeBlueHintMagnet"},
                                           {0, "CubeBlue"}}) {
        cube->UpdateHint(hintSize);
        EXPECT_EQ(cube->SpriteRenderers()[0]->GetSprite(), Load<Sprite>(std::string("Sprites/Items/") + sprite))
            << hintSize;
        EXPECT_EQ(cube->IsHinted, hintSize > 4);
    }
}

/// The column nearest to the goal leaves first, the logic lock is held until the last cube arrives, and a stopped
/// flight reports that it stopped.
TEST(CubeItem, FliesToItsGoalColumnByColumn) {
    TestLevel level("rrrrr");
    std::vector<ItemBase*> group;
    for (int x = 0; x < 5; ++x) group.push_back(level.ItemAt(x, 0));
    const auto settings = std::make_shared<CubeCollectAnimationSettings>(group);
    // The goal lies to the right of the row, so column 4 is the nearest and column 0 the farthest.
    const Vec3 goal = group[4]->Object()->Position() + Vec2(4, 6);

    std::vector<int> arrived;
    int stopped = 0;
    std::vector<std::shared_ptr<CubeCollectAnimation>> flights;
    for (int x = 0; x < 5; ++x) {
        flights.push_back(std::make_shared<CubeCollectAnimation>(group[size_t(x)]->Object(), x, 0, false, settings));
        // The column is captured by value, because the callbacks run long after the loop variable
        // is gone; the counters outlive the flights' steps and can be captured by reference.
        flights.back()->TryPlayCollectAnimation(goal, [&, x] { arrived.push_back(x); }, [&] { ++stopped; });
    }
    level.Step(5);
    EXPECT_LT(group[4]->GetLocalPosition().y, 0);  // they dip first
    EXPECT_EQ(group[0]->GetLocalPosition().y, 0);  // not yet
    // Five frames in, column 2 is stopped, so it is missing from the arrivals below and reports
    // through the other callback.
    flights[2]->StopAnimation();
    level.Engine().StepSeconds(2);
    EXPECT_EQ(arrived, (std::vector{4, 3, 1, 0}));
    EXPECT_EQ(stopped, 1);
    EXPECT_NEAR(Distance(group[0]->Object()->Position(), goal), 0, 0.001f);
    EXPECT_EQ(StateService::Instance().LogicLock.Count(), 1);  // held by the stopped flight until the attempt ends
    // Nothing here ends the attempt, so the animations and the lock count are cleared by hand.
    level.Level().ClearCollectionAnimations();
    StateService::Instance().LogicLock.Clear();
}

TEST(CubeItem, ReturnsToItsPoolAsItWas) {
    TestLevel level("rr");
    auto* const cube = static_cast<CubeItem*>(level.ItemAt(0, 0));
    IPoolable& source = *cube->Source;
    // Counted while both cubes are on the board, so removing the pair must raise it by exactly
    // two.
    const int idle = cube->PoolingManager->IdleCount(source);
    cube->PlayGlowAnimation();
    cube->PlayMagnetWiggleAnimation();
    cube->PlayCollectToSpecialItem(0.5f, 0.2f);
    // Seven frames leave the effects half done: the body is turned and has one child more than at
    // rest. The tap then interrupts them.
    level.Step(7);
    EXPECT_NE(cube->RelativeContainer()->LocalRotation(), 0);
    EXPECT_EQ(cube->RelativeContainer()->ChildCount(), 2);

    level.Tap(0, 0);
    level.RunUntilSettled();
    EXPECT_EQ(cube->PoolingManager->IdleCount(source), idle + 2);
    // The pointer can still be read here, because a recycled cube is kept in its pool and not
    // destroyed.
    EXPECT_TRUE(cube->IsInPool);
    EXPECT_EQ(cube->RelativeContainer()->LocalRotation(), 0);
    EXPECT_EQ(cube->RelativeContainer()->ChildCount(), 1);
    EXPECT_FALSE(cube->SpriteRenderers()[1]->IsEnabled());
    EXPECT_FALSE(cube->LogicalCell() || cube->PhysicalCell());
}
