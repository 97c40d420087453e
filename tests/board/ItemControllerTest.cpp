#include "board/Level.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/goals/GoalType.h"
#include "board/grid/Grid.h"
#include "board/obstacles/BirdHouseItemControllerService.h"
#include "board/obstacles/GeneratorItemControllerService.h"
#include "board/obstacles/GloveItemControllerService.h"
#include "board/obstacles/GroupExplosionController.h"
#include "items/obstacles/collectors/GloveItem.h"
#include "items/obstacles/groups/StoneItem.h"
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

/// Places an item of a test-only class on the cell.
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
        stone->StoneGroupId = 7;
        stones.Register(*stone);
    }
    stones.PrepareExplosionOrder(&level.At(1, 1), 0, 7);
    stones.StartExplosion(7);
    stones.StartExplosion(7);
    EXPECT_EQ(Burst, "1");
    EXPECT_TRUE(StateService::Instance().LogicLock.IsLocked());
    level.Step(7);
    EXPECT_EQ(Burst, "102");
    EXPECT_NE(stones.GetMostDamagedLayerCount(7), INT32_MAX);  // the group keeps its parts to the end
    level.Step(7);
    EXPECT_EQ(Burst, "1024");
    EXPECT_EQ(stones.GetMostDamagedLayerCount(7), INT32_MAX);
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

// ---- where thrown things land ----

static std::string Columns(const std::vector<GeneratorTarget>& targets) {
    std::string columns;
    for (const GeneratorTarget& target : targets) columns += std::to_string(target.Cell->Coordinate.x);
    return columns;
}

TEST(ItemControllers, BirdsGoToTheTopOfTheBoardAndPreferCubes) {
    struct Case {
        const char* board;
        std::set<std::string> columns;
    };
    for (const auto& [board, columns] :
         {Case{"c.r.g/bgbgb", {"124", "234"}}, {"ccyc#/cccc#/bgbgb", {"024", "124", "224", "234"}}, {"cc/cr", {"1"}}}) {
        TestLevel level(board);
        const std::string chosen = Columns(BirdHouseItemControllerService::Instance().GetEligibleCells());
        EXPECT_TRUE(columns.contains(chosen)) << board << ": " << chosen;
    }
}

TEST(ItemControllers, BirdsTurnToTheNearestFreeCell) {
    TestLevel level("rccc/ccc./rccy/cccc");
    struct Case {
        int x, y;
        GridPoint nearest;
    };
    for (const auto& [x, y, nearest] :
         {Case{0, 0, {0, 1}}, {0, 2, {0, 3}}, {1, 0, {0, 1}}, {2, 0, {3, 1}}, {2, 3, {3, 2}}}) {
        const Cell* const cell = BirdHouseItemControllerService::Instance().GetNearestEligibleCell(level.At(x, y));
        ASSERT_TRUE(cell);
        EXPECT_EQ(cell->Coordinate, nearest) << x << "," << y;
    }
}

TEST(ItemControllers, GeneratorsSpareLargeGroupsAndThrowNoMoreThanIsNeeded) {
    TestLevel level("rrrrr/byccg/aaa.c", {.goals = {{GoalType::BalloonGoal, 10}}});
    const auto& generators = GeneratorItemControllerService::Instance();
    const auto targets = generators.GetRandomEligibleTargets();
    ASSERT_EQ(targets.size(), 9u);
    for (size_t i = 0; i < targets.size(); ++i) EXPECT_EQ(targets[i].Cell->Coordinate.y == 2, i >= 4) << i;
    EXPECT_EQ(generators.GetNearestEligibleTargets({4, 1, 0}).front().Cell->Coordinate, (GridPoint{4, 1}));

    Data::Level::ItemData balloon;
    balloon.set_itemtype(ItemType::BalloonItem);
    EXPECT_EQ(generators.GetMaxGenerateCount(balloon), 7);
}

}  // namespace
