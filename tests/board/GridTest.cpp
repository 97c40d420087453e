#include "board/grid/Grid.h"

#include "board/TestLevel.h"
#include "board/goals/LevelGoalService.h"
#include "items/ItemBase.h"

static std::string NameOf(const Cell* cell) {
    return cell ? std::to_string(cell->Coordinate.x) + "," + std::to_string(cell->Coordinate.y) : "none";
}

TEST(Grid, LinksCellsAcrossHoles) {
    TestLevel level("##/../#./..");
    struct Case {
        int x, y;
        const char *climb, *fall, *matches;
    };
    const Case cases[] = {
        {0, 0, "0,2", "none", "1,0 "},
        {0, 1, "none", "0,0", "0,2 1,1 0,0 "},  // a hole
        {0, 2, "0,3", "0,0", "1,2 "},           // only a hole above
        {1, 1, "1,2", "1,0", "1,2 1,0 "},
    };
    for (const auto& [x, y, climb, fall, matches] : cases) {
        SCOPED_TRACE(testing::Message() << x << "," << y);
        const Cell& cell = level.At(x, y);
        EXPECT_EQ(NameOf(cell.ClimbNeighbor), climb);
        EXPECT_EQ(NameOf(cell.FallNeighbor), fall);
        std::string neighbors;
        for (const Cell* neighbor : cell.MatchNeighbors) neighbors += NameOf(neighbor) + " ";
        EXPECT_EQ(neighbors, matches);
    }
    EXPECT_EQ(NameOf(level.At(1, 2).Neighbor(Direction::DownLeft)), "none");
    EXPECT_EQ(NameOf(level.At(1, 1).Neighbor(Direction::DownLeft)), "0,0");

    const Grid& grid = level.Grid();
    std::string existing;
    for (const Cell* cell : grid.ExistingCells) existing += NameOf(cell) + " ";
    EXPECT_EQ(existing, "0,0 0,2 1,0 1,1 1,2 ");
    EXPECT_EQ(grid.TopCellIndex, (std::vector{2, 2}));
    EXPECT_EQ(grid.BottomCellIndex, (std::vector{0, 0}));
    EXPECT_EQ(grid.LeftCellIndex, (std::vector{0, 1, 0, 0}));
    EXPECT_EQ(grid.RightCellIndex, (std::vector{1, 1, 1, 0}));
    EXPECT_EQ(NameOf(grid.Item(Vec2(0.5f, 1.5f))), "0,2");  // halves go to the even cell
    EXPECT_EQ(NameOf(grid.Item(Vec2(1.6f, 0))), "none");
}

TEST(Grid, KeepsCellAndItemLinksConsistent) {
    TestLevel level("r/y/b");
    ItemBase *const red = level.ItemAt(0, 2), *const yellow = level.ItemAt(0, 1), *const blue = level.ItemAt(0, 0);
    EXPECT_EQ(red->ItemFall->ItemBelow.Get(), yellow->Object());
    EXPECT_EQ(blue->ItemFall->ItemBelow.Get(), nullptr);

    level.At(0, 0).SetLogicalItem(red);
    EXPECT_EQ(blue->LogicalCell(), nullptr);
    EXPECT_EQ(red->LogicalCell(), &level.At(0, 0));
    EXPECT_EQ(level.ItemAt(0, 2), nullptr);
    EXPECT_EQ(yellow->ItemFall->ItemBelow.Get(), red->Object());
    blue->DestroyItem();
}

TEST(Grid, IsRebuiltByARetry) {
    TestLevel level("rg/gr#");
    const ExecuteBy hit(ExecuteType::Forced, ExecuteClass::User);
    EXPECT_GE(hit.ExecuteId, 1);
    level.At(0, 0).FallLockCounter.Increase();
    level.At(2, 0).FallLockCounter.Increase();  // items that fall through the hole would wait forever
    level.At(0, 0).SetReserved(true);
    level.At(1, 0).TryExecuteLogicalItem(hit);
    EXPECT_EQ(level.ItemAt(1, 0), nullptr);
    const SceneObject* const particles = level.Grid().ParticleContainer.Get();
    level.Retry();
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "rg./gr#");
    EXPECT_FALSE(level.At(2, 0).FallLockCounter.IsLocked());
    EXPECT_NE(level.Grid().ParticleContainer.Get(), particles);
    EXPECT_EQ(ExecuteBy(ExecuteType::Forced, ExecuteClass::User).ExecuteId, 1);
}

TEST(Level, DoesNotRunWhenBuildingItFails) {
    struct BrokenGoals final : LevelGoalService {
        void Initialize(const Data::Level::LevelData&) override {
            throw std::runtime_error("a display without a template");
        }
    };
    TestLevel level("rg/gr", {.endlessRefill = "rgb"});
    {
        const Subscription breaks = ScopeManager::OnScopeCreated().Subscribe([](ServiceScopeEnum) {
            LevelGoalService::Scope()->RegisterService<LevelGoalService>(std::make_shared<BrokenGoals>());
        });
        EXPECT_ANY_THROW(level.Retry());
        level.Step(10);
    }
    level.Retry();
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture().find('.'), std::string::npos) << "the next attempt runs: " << level.Picture();
}

TEST(Grid, GivesACellBackWhenAnItemHasPassedOverAnother) {
    TestLevel level("rg");
    ItemBase *const red = level.ItemAt(0, 0), *const green = level.ItemAt(1, 0);
    red->SetLocalPosition({1, 0, 0});
    EXPECT_EQ(level.At(1, 0).PhysicalItem(), red);
    red->SetLocalPosition({0, 0, 0});
    EXPECT_EQ(level.At(1, 0).PhysicalItem(), green);
    EXPECT_EQ(level.At(0, 0).PhysicalItem(), red);
}
