/*
 * Plays small boards to check plane machines from the points that pay for them to the landing on a
 * cube, including flights whose target cell is blown up or taken and attempts that end in
 * mid-flight. Tests about counting call the generator directly, while those about flights go
 * through `PlaneLevel`, which fills the bar and steps until a plane has started. `Target`,
 * `Explode` and `Place` then disturb the cell that the plane is heading for. Several tests finish
 * with `Complaints`, which must find no errors in the engine log.
 */
#include "app/ui/Sorting.h"
#include "board/PlaneLevel.h"
#include "board/boosters/BoosterService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "board/planes/PlaneMachineProgressParticleService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/InventoryType.h"
#include "engine/render/Sorting.h"
#include "items/ItemBase.h"
#include "level/ui/bottom/PlaneProgressBarController.h"
#include "protocol/level/ItemData.pb.h"

static PlaneMachineGeneratorService& Generator() { return PlaneMachineGeneratorService::Instance(); }

// Goes by the start of a line, so the words further along in a harmless message do not count.
static std::vector<std::string> Complaints(TestLevel& level) {
    std::vector<std::string> lines = level.Engine().Log();
    std::erase_if(lines,
                  [](const std::string& line) { return !line.starts_with("exception") && !line.starts_with("error"); });
    return lines;
}

// ---- points ----

TEST(PlaneMachine, PointsPayForPlanes) {
    // `upcoming` and `canCompleteNext` are checked right after the points come in, `left` and
    // `nextTarget` after `RecalculateCurrentScore`.
    struct Case {
        std::vector<int> targets;
        int points, upcoming;
        bool canCompleteNext;
        int left, nextTarget;  // once the first has landed
    };
    // Targets are paid in order and the last one repeats: 50 points against 8, 12, 15 pay for 8 +
    // 12 + 15 + 15, so four planes. Without a list a plane costs 10. A -1 in the list turns planes
    // off, and points are then not counted.
    const Case cases[] = {
        {{}, 9, 0, false, 9, 10},           {{}, 10, 1, false, 0, 10},          {{}, 25, 2, true, 15, 10},
        {{5, 5}, 12, 2, true, 7, 5},        {{8, 12, 15}, 20, 2, true, 12, 12}, {{8, 12, 15}, 19, 1, false, 11, 12},
        {{8, 12, 15}, 50, 4, true, 42, 12}, {{12, -1}, 50, 0, false, 0, 12},  // none in this level
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.targets) + " with " + std::to_string(c.points));
        PlaneLevel level("c", c.targets);
        Generator().AddScore({}, c.points, 0, false);
        EXPECT_EQ(Generator().UpcomingPlaneCount(), c.upcoming);
        EXPECT_EQ(Generator().IsThereAnyUpcomingPlane(), c.upcoming > 0);
        // True once the points also cover the second target: 20 covers 8 + 12, 19 falls one short.
        EXPECT_EQ(Generator().CanCompleteNextTarget(), c.canCompleteNext);
        // Pays for one plane without a flight: 20 - 8 leaves 12 points, and the target moves on
        // from 8 to 12. With 9 points against 10 nothing is paid and both stay.
        Generator().RecalculateCurrentScore();
        EXPECT_EQ(Generator().CurrentScore, c.left);
        EXPECT_EQ(Generator().CurrentTarget, c.nextTarget);
    }
}

TEST(PlaneMachine, BoostersRaiseATargetNotYetReached) {
    PlaneLevel level("c", {10});
    Generator().AddScore({}, 4, 0, false);
    // 4 of 10 points are in, so two boosters raise the target to 12. Another 8 points reach it
    // exactly, and from then on boosters leave it alone.
    Generator().InformGeneratedSpecialBoosters(2);
    EXPECT_EQ(Generator().CurrentTarget, 12);
    Generator().AddScore({}, 8, 0, false);
    Generator().InformGeneratedSpecialBoosters(2);
    EXPECT_EQ(Generator().CurrentTarget, 12);
}

// ---- from the rocket to the landing ----

TEST(PlaneMachine, RocketsBringAPlane) {
    PlaneLevel level("ccc/cyc/RcR/ccc", {2});
    // This upright rocket empties column 0 and brings one point, half of the target of 2. The
    // second rocket brings the other, and the plane takes the place of `y`, the one cube on the
    // board.
    level.Tap(0, 1);
    level.Step(3);
    EXPECT_TRUE(PlaneMachineProgressParticleService::Instance().IsPmGeneratorActive());
    level.RunUntilSettled();
    EXPECT_NEAR(level.Bar().Ratio(), 0.5f, 0.001f);
    EXPECT_EQ(level.Picture(), ".cc/.yc/.cR/.cc");
    level.Tap(2, 1);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), ".c./.P./.c./.c.");
    EXPECT_EQ(level.Bar().Ratio(), 0);
    EXPECT_EQ(Generator().CurrentScore, 0);
    EXPECT_EQ(Complaints(level), std::vector<std::string>());
}

TEST(PlaneMachine, PrefersACubeWithoutAHint) {
    // Five `r` in a row carry a hint, so the plane takes the lone `y`. With `rrrrrB` no cube is
    // free of one, and the plane must still land; an empty `after` means that the place is left
    // open.
    for (const auto& [before, after] :
         {std::pair("cyc", "cPc"), std::pair("rrrrry", "rrrrrP"), std::pair("rrrrrB", "")}) {
        SCOPED_TRACE(before);
        PlaneLevel level(before, {1});
        level.AddPoints(1);
        level.RunUntilSettled();
        if (*after)
            EXPECT_EQ(level.Picture(), after);
        else
            EXPECT_EQ(std::ranges::count(level.Picture(), 'P'), 1);
    }
}

// ---- on the way ----

static Cell& Target(TestLevel& level) {
    // Asks the generator about one cell after another, so the answer follows the plane when it
    // picks a new target.
    for (Cell* const cell : level.Grid().ExistingCells)
        if (Generator().IsThereAnyUpcomingPlane(cell)) return *cell;
    throw std::logic_error("no plane is on its way");
}

static void Explode(Cell& cell) { cell.TryExecuteLogicalItem(ExecuteBy(ExecuteType::Rocket, ExecuteClass::Booster)); }

// Puts the item in directly, without a fall or a match. The colour is fixed, as no test here
// depends on it.
static void Place(Cell& cell, int itemType) {
    Data::Level::ItemData record;
    record.set_itemtype(itemType);
    record.set_color(1);
    ItemBuilder::Instance().CreateItemInCell(cell, record);
}

/// Nothing falls through its cell, and the plane lands there although its cube has gone.
TEST(PlaneMachine, ReservesItsTargetCell) {
    PlaneLevel level("b/g/y/.", {1});
    level.AddPoints(1);
    level.RunIntoFlight(0.2f);
    Cell& cell = Target(level);
    // Blows up the cube under the approaching plane. An invisible item then holds the cell, so
    // that the cubes above cannot drop into it.
    Explode(cell);
    level.Step();
    EXPECT_EQ(cell.LogicalItem()->ItemType, ItemType::InvisibleItem);
    level.Step(30);
    // After 30 more frames the plane must still be heading for the same cell.
    EXPECT_EQ(&Target(level), &cell);
    level.RunUntilSettled();
    EXPECT_EQ(std::ranges::count(level.Picture(), 'P'), 1);
    // Four cells held three cubes; one cube has become the plane, so one cell is still empty.
    EXPECT_EQ(std::ranges::count(level.Picture(), '.'), 1);
    EXPECT_EQ(Complaints(level), std::vector<std::string>());
}

TEST(PlaneMachine, RetargetsWhenItsCellIsTaken) {
    // Early, midway and late in the flight, as the plane has to be able to turn away at each
    // point.
    for (const float moment : {0.1f, 0.6f, 1.0f}) {
        SCOPED_TRACE(moment);
        PlaneLevel level("byb", {1});
        level.AddPoints(1);
        level.RunIntoFlight(moment);
        Cell& cell = Target(level);
        Explode(cell);
        // A bomb is no cube to land on, so the plane must choose one of the two cubes left and the
        // bomb must survive.
        Place(cell, ItemType::BombItem);
        level.Step();
        EXPECT_NE(&Target(level), &cell);
        level.RunUntilSettled();
        EXPECT_EQ(cell.LogicalItem()->ItemType, ItemType::BombItem);
        EXPECT_EQ(std::ranges::count(level.Picture(), 'P'), 1);
        EXPECT_EQ(Complaints(level), std::vector<std::string>());
    }
}

/// Ivy covers a cell that is kept for the plane. What kept it must not stay behind under the ivy.
TEST(PlaneMachine, LeavesNothingInACellThatIvyHasTaken) {
    PlaneLevel level("byb", {1}, {.endlessRefill = "rgby"});
    level.AddPoints(1);
    level.RunIntoFlight(0.1f);
    Cell& cell = Target(level);
    Explode(cell);
    Place(cell, ItemType::IvyItem);
    level.RunUntilSettled();
    // This hit strikes the ivy, so that anything left beneath it would show up in the check below.
    Explode(cell);
    level.RunUntilSettled();
    for (const Cell* const any : level.Grid().ExistingCells) {
        ASSERT_TRUE(any->LogicalItem());
        EXPECT_NE(any->LogicalItem()->ItemType, ItemType::InvisibleItem);
    }
}

TEST(PlaneMachine, CirclesUntilThereIsACube) {
    PlaneLevel level("y.c", {1});
    level.AddPoints(1);
    level.RunIntoFlight(0.6f);
    // Takes away the only cube. Five seconds later the plane must still be in the air, and it
    // lands once a cube appears in the empty cell.
    Explode(level.At(0, 0));
    Place(level.At(0, 0), ItemType::BombItem);
    level.Engine().StepSeconds(5);
    EXPECT_TRUE(Generator().GeneratingPlaneMachine());
    Place(level.At(1, 0), ItemType::CubeItem);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "BPc");
}

/// A selected booster moves the panels below the board, and the last sparks may fill the bar then.
TEST(PlaneMachine, FliesAboveTheBoardWhileABoosterIsSelected) {
    // With `shuffles` on, the fixture holds no `WinLock`. The two `y` in column 0 are a match, so
    // no shuffle is due.
    PlaneLevel level("yb/yg", {1}, {.shuffles = true});
    level.AddPoints(1);
    InventoryService::Instance().AddItemAmount(InventoryType::Hammer, 1);
    BoosterService::Instance().SelectBooster(InventoryType::Hammer);
    ASSERT_TRUE(BoosterService::Instance().IsBoosterSelected());
    level.RunIntoFlight(0.5f);
    for (const RendererBase* const part : level.Bar().GetActivePlane()->Object()->GetComponentsBelow<RendererBase>())
        EXPECT_EQ(part->LayerId(), SortingLayerUtils::UiLayerId) << part->Object()->Name();
}

TEST(PlaneMachine, FreesItsCellHoweverTheFlightEnds) {
    enum End { Retried, Left, Skipped };
    for (const End end : {Retried, Left, Skipped}) {
        for (const float moment : {0.1f, 0.5f, 1.0f}) {
            SCOPED_TRACE(testing::Message() << "end " << end << " after " << moment);
            PlaneLevel level("yb/bg", {1});
            level.AddPoints(1);
            level.RunIntoFlight(moment);
            Cell& cell = Target(level);
            // In this case the cell is held without its cube, and the lock must be freed all the
            // same.
            if (moment == 0.5f) Explode(cell);
            EXPECT_EQ(cell.FallLockInclusiveCounter.Count(), 1);
            if (end == Retried) level.Retry();
            if (end == Left) level.Leave();
            if (end == Skipped) Generator().DestroyIncomingPlaneMachine();
            // Read before another frame runs: the lock has to be released by the call itself, not
            // some time later.
            EXPECT_EQ(cell.FallLockInclusiveCounter.Count(), 0);
            if (end == Retried) {
                EXPECT_EQ(Generator().CurrentScore, 0);
                level.RunUntilSettled();
                EXPECT_EQ(level.Picture(), "yb/bg");
            }
            // Gives anything left over from the flight a few frames in which to report an error.
            level.Engine().Step(5);
            EXPECT_EQ(Complaints(level), std::vector<std::string>());
        }
    }
}

// ---- the last move ----

TEST(PlaneMachine, AllLandBeforeMovesAreOffered) {
    PlaneLevel level("yycb/cgcb/bcgc", {10, 10}, {.moves = 1});
    level.AddPoints(25);
    // The pair of `y` uses up the single move while two planes are still due. 25 points pay for 10
    // + 10 and leave 5.
    level.Tap(0, 2);
    ASSERT_TRUE(level.Engine().StepUntil([&] { return level.IsOver(); }, 20));
    EXPECT_EQ(std::ranges::count(level.Picture(), 'P'), 2);
    EXPECT_EQ(Generator().CurrentScore, 5);
}

/// A plane without a cube to land on must not keep the level from ending.
TEST(PlaneMachine, WithoutACubeTheLevelStillEnds) {
    for (const char* const board : {"Rcc", "Rcy"}) {
        SCOPED_TRACE(board);
        PlaneLevel level(board, {1}, {.moves = 1});
        level.Tap(0, 0);
        // `Rcc` never has a cube. In `Rcy` there is one when the plane starts, and a bomb replaces
        // it during the flight.
        if (board[2] == 'y') {
            level.RunIntoFlight(0.2f);
            Explode(level.At(2, 0));
            Place(level.At(2, 0), ItemType::BombItem);
        }
        EXPECT_TRUE(level.Engine().StepUntil([&] { return level.IsOver(); }, 20));
        EXPECT_EQ(std::ranges::count(level.Picture(), 'P'), 0);
    }
}
