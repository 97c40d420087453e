#include "board/GloveItemControllerService.h"
#include "board/Grid.h"
#include "board/GroupExplosionController.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "items/obstacles/GloveItem.h"
#include "items/obstacles/StoneItem.h"
#include "protocol/level/ItemData.pb.h"

namespace {

std::string Burst;  // columns of the parts, in the order in which they went off

class TestStone final : public StoneItem {
public:
    static void Describe(Description<TestStone>& d) { d.Base<StoneItem>(); }

protected:
    void Execute(const ExecuteBy&) override { Burst += std::to_string(LogicalCell()->Coordinate.x); }
};
REGISTER_COMPONENT(TestStone);

class TestGlove final : public GloveItem {
public:
    static void Describe(Description<TestGlove>& d) { d.Base<GloveItem>(); }
    ::MatchType CollectedMatchType() const override { return ::MatchType::Red; }
    int Order() const override { return order; }
    Vec3 CollectTargetPosition() const override { return {}; }
    void StartCollectingItem() override {}
    void OnItemCollectCompleted() override {}
    bool IsAvailable() const override { return room; }
    int order = 0;
    bool room = true;
};
REGISTER_COMPONENT(TestGlove);

/// An item of a class that only this test has, on the cell.
template <class T> T* Put(TestLevel& level, int x, int y) {
    T* const item = CreateObject("TestItem", level.Grid().Container.Get())->template AddComponent<T>();
    item->Initialize(Data::Level::ItemData(), nullptr);
    level.At(x, y).SetLogicalItem(item);
    item->SetLocalPosition(level.At(x, y).FixedPosition);
    return item;
}

TEST(ItemControllers, AStoneBreaksInWavesFromThePartThatWasHit) {
    Burst.clear();
    TestLevel level("...../gbgbg");
    auto& stones = StoneItemControllerService::Instance();
    for (int x = 0; x < 5; ++x) {
        if (x == 3) continue;  // what lies beyond is out of reach
        auto* const stone = Put<TestStone>(level, x, 1);
        stone->GroupId = 7;
        stones.Register(*stone);
    }
    stones.PrepareExplosionOrder(&level.At(1, 1), 0, 7);
    stones.StartExplosion(7);
    stones.StartExplosion(7);
    EXPECT_EQ(Burst, "1");
    EXPECT_TRUE(StateService::Instance().LogicLock.IsLocked());
    level.Step(7);
    EXPECT_EQ(Burst, "102");
    level.Step(7);
    EXPECT_EQ(Burst, "1024");
    EXPECT_FALSE(StateService::Instance().LogicLock.IsLocked());
}

TEST(ItemControllers, GlovesFillInOrderAndGoOffOneByOne) {
    TestLevel level(".../gbg");
    auto& gloves = GloveItemControllerService::Instance();
    auto* const second = Put<TestGlove>(level, 0, 1);
    auto* const first = Put<TestGlove>(level, 1, 1);
    second->order = 2;
    first->order = 1;
    const int secondId = gloves.Register(*second), firstId = gloves.Register(*first);
    EXPECT_EQ(gloves.GetActiveItem(MatchType::Red), first);
    first->room = false;
    EXPECT_EQ(gloves.GetActiveItem(MatchType::Red), second);
    second->room = false;
    EXPECT_EQ(gloves.GetActiveItem(MatchType::Red), second) << "the last one takes what comes too late";
    EXPECT_FALSE(gloves.CanBeCollected(MatchType::Blue));

    gloves.EnqueueLaunch(firstId);
    gloves.EnqueueLaunch(secondId);
    gloves.EnqueueLaunch(firstId);
    EXPECT_EQ(gloves.NextExplodeId, firstId);
    gloves.DequeueLaunch();
    EXPECT_EQ(gloves.NextExplodeId, secondId);
    gloves.Unregister(*first);
    gloves.Unregister(*second);
    EXPECT_FALSE(gloves.CanBeCollected(MatchType::Red));
}

}  // namespace
