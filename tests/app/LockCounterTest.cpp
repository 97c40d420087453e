#include "app/util/LockCounter.h"

#include "app/ReadLog.h"
#include "engine/test/TestEngine.h"

TEST(LockCounter, ReportsAnUnbalancedDecrease) {
    TestEngine engine;
    LockCounter lock("Door");
    lock.Increase();
    EXPECT_TRUE(lock.IsLocked());
    EXPECT_FALSE(lock.IsLocked(1));
    lock.Decrease();
    lock.Decrease();
    EXPECT_EQ(lock.ToString(), "-1");
    EXPECT_EQ(ReadLog("Door"), std::vector<std::string>{"Error | Locking: Door error, over unblock call!"});
    lock.Increase();
    EXPECT_FALSE(lock.IsLocked());
    lock.Clear();
    EXPECT_EQ(lock.Count(), 0);
}

TEST(LockCounterGroup, LowersItsMembersOnceWithTheLastHolder) {
    LockCounter given("given"), a("a"), b("b");
    given.Increase();  // the builder of the list raises it
    LockCounterGroup group({&given});
    group.Unlock();
    group.AddLock(&a);  // nobody holds the group
    EXPECT_EQ(a.Count(), 0);

    group.Lock();
    group.Lock();
    for (LockCounter* lock : {&a, &a, &b, &given, static_cast<LockCounter*>(nullptr)}) group.AddLock(lock);
    const auto counts = [&] { return std::array{given.Count(), a.Count(), b.Count()}; };
    EXPECT_EQ(counts(), (std::array{1, 1, 1}));
    group.Unlock();
    EXPECT_EQ(counts(), (std::array{1, 1, 1}));
    group.Unlock();
    group.Unlock();
    EXPECT_EQ(counts(), (std::array{0, 0, 0}));
}

TEST(LockHold, LowersItsLockOnceWhereverItIsMoved) {
    LockCounter lock("Test");
    LockHold kept = lock.Hold();
    {
        LockHold first = lock.Hold();
        const auto second = lock.Hold();
        EXPECT_EQ(lock.Count(), 3);
        kept = std::move(first);
        EXPECT_EQ(lock.Count(), 2);
    }
    EXPECT_EQ(lock.Count(), 1);
    kept.Release();
    kept.Release();
    EXPECT_EQ(lock.Count(), 0);
}

TEST(LockHold, DoesNothingOnceItsCounterIsClearedOrDestroyed) {
    auto lock = std::make_unique<LockCounter>("Test");
    LockHold stale = lock->Hold();
    lock->Clear();
    LockHold fresh = lock->Hold();
    stale.Release();
    EXPECT_EQ(lock->Count(), 1);

    lock.reset();
    EXPECT_FALSE(fresh.IsHeld());
    fresh.Release();
}
