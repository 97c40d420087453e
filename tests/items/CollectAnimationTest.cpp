/*
 * Flies one item at a time from a full three by three board to a point six units above it and
 * measures the flight frame by frame. Each case builds a new level, starts its animation through
 * the base class and steps until the arrival callback sets a flag, counting the logic lock before
 * each step.
 */
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "engine/animation/Animator.h"
#include "items/collect/CoinCollectAnimation.h"
#include "items/obstacles/layered/OysterItem.h"

/// All sink or draw back first, hold the logic lock on the way, and end exactly where they are counted.
TEST(CollectAnimations, ReachTheirGoalInTime) {
    using Make = std::shared_ptr<BaseCollectAnimation> (*)(SceneObject*);
    const Make coin = [](SceneObject* item) -> std::shared_ptr<BaseCollectAnimation> {
        return std::make_shared<CoinCollectAnimation>(item, 0, nullptr);
    };
    const Make pearl = [](SceneObject* item) -> std::shared_ptr<BaseCollectAnimation> {
        return std::make_shared<OysterCollectAnimation>(item, 0);
    };
    struct Case {
        const char* name;
        Make make;
        int x, y;
        float seconds;
    };
    for (const Case& c : {Case{"coin from the upper left", coin, 0, 2, 0.63f},
                          Case{"coin from the lower right", coin, 2, 0, 1.03f}, Case{"pearl", pearl, 1, 1, 0.37f}}) {
        SCOPED_TRACE(c.name);
        TestLevel level("rgb/gbr/brg");
        SceneObject* const item = level.ItemAt(c.x, c.y)->Object();
        const Vec3 start = item->Position(), goal = start + Vec2(0, 6);
        const LockCounter& lock = StateService::Instance().LogicLock;
        bool hasArrived = false;
        c.make(item)->TryPlayCollectAnimation(
            goal,
            [&] {
                // The callback runs while the lock is still held; the count may drop to zero only
                // afterwards, within the same step.
                hasArrived = true;
                EXPECT_TRUE(lock.IsLocked());
            },
            [] { ADD_FAILURE() << "stopped"; });

        float lowest = start.y;
        int frames = 0;
        // 120 frames are two seconds, so a flight that never arrives fails the time check instead
        // of looping forever.
        for (; !hasArrived && frames < 120; ++frames) {
            EXPECT_EQ(lock.Count(), 1);
            level.Step();
            lowest = std::min(lowest, item->Position().y);
        }
        // The tolerance is three frames: 0.63 seconds accepts 35 to 40 frames.
        EXPECT_NEAR(float(frames) / 60, c.seconds, 0.05f);
        EXPECT_LT(lowest, start.y - 0.1f);
        EXPECT_NEAR(Distance(item->Position(), goal), 0, 0.001f);
        EXPECT_EQ(lock.Count(), 0);
    }
}
