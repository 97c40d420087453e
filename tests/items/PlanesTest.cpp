/*
 * Follows the planes from the choice of a target to the last missile. The first tests read the
 * targets that the service calculates; the next send single missiles by hand through Launch; the
 * rest tap a plane, alone or beside another special item, and time its locks, salvos and drawing
 * orders. The last group cuts flights off at evenly spread moments by a retry, by leaving or by a
 * win. Missiles and airplanes are found as components below the grid container, and fall locks on
 * the cells, the logic lock and the log show whether something was left behind.
 */
#include "board/Level.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/goals/GoalType.h"
#include "board/grid/Grid.h"
#include "board/planes/PlaneMachineService.h"
#include "board/planes/PlanePriorityData.h"
#include "items/ItemBase.h"
#include "items/planes/PlaneDoubleAirplaneSubItem.h"
#include "items/planes/PlaneMissileSubItem.h"
#include "protocol/level/LevelData.pb.h"

static PlaneMachineService& Planes() { return PlaneMachineService::Instance(); }

// Meant for the adjust option, which works on the level record before the board is built. It
// changes the first item record of the cell, with y counted from the bottom.
static void SetLayers(Data::Level::LevelData& level, int x, int y, int layers) {
    level.mutable_columndata(x)->mutable_celldata(y)->mutable_itemdata(0)->set_layercount(layers);
}

/// The cells that a missile may be sent to, as x.
static std::string Targets(TestLevel& level) {
    // The list is calculated before the cells are read, because a cell is marked when its current
    // target is among these items.
    const std::vector<ItemBase*> targets = Planes().CalculatePriorityDataGrid();
    std::string picture;
    // Rows run from the top down with slashes between them, so the result lines up with the board
    // text of the case.
    for (int y = level.Grid().Height - 1; y >= 0; --y) {
        for (int x = 0; x < level.Grid().Width; ++x) {
            const ItemBase* const target = level.At(x, y).PlanePriorityData->CurrentTarget;
            picture += target && std::ranges::count(targets, target) ? 'x' : '.';
        }
        if (y > 0) picture += '/';
    }
    return picture;
}

static std::vector<PlaneMissileSubItem*> MissilesInFlight(TestLevel& level) {
    return level.Grid().Container->GetComponentsBelow<PlaneMissileSubItem>();
}

// ---- targets ----

TEST(Planes, AimAtWhatIsWorthMost) {
    struct Case {
        const char* board;
        const char* targets;
        TestLevel::Options options = {};
    };
    // Crates add to each other across shared edges. In ".c../ccc./...c" the crate at (1, 1) has
    // three neighbours and wins alone. In "c.c./...c" two crates touch only at a corner, which
    // adds nothing, so all three tie. "R" and "B" are not marked at all, and a red goal prefers
    // the cube with the most red neighbours.
    const Case cases[] = {
        {"rgb/gbr", "xxx/xxx"},
        {"rBb/gbR", "x.x/xx."},
        {"rgb/gcr", ".../.x."},
        {"c.c./...c", "x.x./...x"},
        {"cc../...c", "xx../...."},  // each adds what its neighbours are worth
        {".c../ccc./...c", "..../.x../...."},
        {"rrg/rgg", "x../...", {.goals = {{GoalType::RedCubeGoal, 9}}}},
        {"rrg/ggg", ".../..x", {.floor = ".../..U"}},  // a cube over a bubble
        {"r.g/ggg", ".x./...", {.floor = ".U./..."}},
        {"rmg",
         ".x.",
         {.adjust =
              [](auto& file) {
                  file.mutable_columndata(1)->mutable_celldata(0)->mutable_itemdata(0)->set_variation(1);
              }}},
        {"rmg", "xxx"},  // closed
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.board);
        TestLevel level(c.board, c.options);
        EXPECT_EQ(Targets(level), c.targets);
    }
}

/// A cell reserved for something in flight holds an item that can't be hit.
TEST(Planes, LeaveReservedPlacesAlone) {
    TestLevel level("?r");
    // The mark alone takes the item out of the choice, although it is still in its cell.
    level.ItemAt(0, 0)->SetWillBeRemoved(true);
    EXPECT_EQ(Targets(level), ".x");
}

TEST(Planes, AccountForEarlierMissiles) {
    struct Case {
        const char* board;
        int layers;
        std::vector<int> columns;
        std::vector<float> speeds;
    };
    // Missiles count those already sent. Three layers take all three missiles, each 0.15 slower
    // than the one before: 1, 0.85 and 0.7. With two layers the third would be wasted, so it goes
    // to a red cube at full speed. With one layer each, every crate gets its own missile.
    const Case cases[] = {
        {"r....c....r", 3, {5, 5, 5}, {1, 0.85f, 0.7f}},
        {"r....c....r", 2, {0, 5, 5}, {1, 1, 0.85f}},  // either red one
        {"c....c....c", 1, {0, 5, 10}, {1, 1, 1}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.board << " with " << c.layers);
        TestLevel level(c.board, {.adjust = [&](auto& file) { SetLayers(file, 5, 0, c.layers); }});
        // The start is above the middle column, equally far from both ends, so neither end is
        // nearer.
        Planes().CreatePlaneMissiles(Planes().MissileSubItemTemplate, {5, 1, 0}, false);
        std::vector<int> columns;
        std::vector<float> speeds;
        for (const PlaneMissileSubItem* const missile : MissilesInFlight(level)) {
            columns.push_back(missile->TargetCell()->Coordinate.x);
            speeds.push_back(missile->SpeedFactor());
        }
        // The order in which the missiles are found need not be the order of launch, so columns
        // and speeds are compared as sorted lists.
        std::ranges::sort(columns);
        std::ranges::sort(speeds, std::greater());
        // A third missile that chose the right red cube gives 5, 5, 10, which is as good as 0, 5,
        // 5 and is rewritten to it. The test of the layers leaves the last case alone, where 10 is
        // expected.
        if (columns[2] == 10 && c.layers == 2) columns = {0, 5, 5};
        EXPECT_EQ(columns, c.columns);
        EXPECT_EQ(speeds, c.speeds);
        level.RunUntilSettled();
    }
}

// ---- one missile ----

/// Sends a missile to an item and runs until it has finished.
static void Launch(TestLevel& level, const Template<PlaneMissileSubItem>& source, ItemBase* target,
                   const std::function<void(PlaneMissileSubItem&)>& onTheWay = {}) {
    // The missile hangs in the grid container, where flying ones are also searched for. It is
    // given its start and target before the first update.
    PlaneMissileSubItem* const missile = PoolingExtensions::Spawn(source, level.Grid().Container.Get());
    missile->Initialize({3, 0, 0}, *target);
    // The update moves the missile and returns true once it is done, so this loop takes the place
    // of the plane and calls it once a frame. The limit of 300 frames is five seconds; a failed
    // assertion leaves this helper and not the test that called it.
    for (int frame = 0; !missile->UpdatePosition(); ++frame) {
        ASSERT_LT(frame, 300);
        // Twenty frames, a third of a second, put the missile well on its way before the board
        // changes under it.
        if (frame == 20 && onTheWay) onTheWay(*missile);
        level.Step();
    }
    missile->Remove();
    level.RunUntilSettled();
}

TEST(Planes, MissilesReachTheirCells) {
    using Service = PlaneMachineService;
    // The pointer to member names a template without needing the service; it is read from the
    // instance after the level of the case has been built.
    struct Case {
        Template<PlaneMissileSubItem> Service::* source;
        int x, y;
        const char* after;
    };
    // A plain missile hits its cell and the four beside it: aimed at (2, 3), it clears three cells
    // in row 3 and one above and below. At the corner (0, 0) three cells are left of that cross.
    // The rocket clears the whole row and column. The bomb clears five by five cells, cut to three
    // by three at the corner (6, 0).
    const Case cases[] = {
        {&Service::MissileSubItemTemplate, 2, 3, "ccccccc/cc.cccc/c...ccc/cc.cccc/ccccccc/ccccccc"},
        {&Service::MissileDoublePlaneSubItemTemplate, 0, 0, "ccccccc/ccccccc/ccccccc/ccccccc/.cccccc/..ccccc"},
        {&Service::MissileRocketSubItem, 2, 3, "cc.cccc/cc.cccc/......./cc.cccc/cc.cccc/cc.cccc"},
        {&Service::MissileBombSubItemTemplate, 3, 3, "c.....c/c.....c/c.....c/c.....c/c.....c/ccccccc"},
        {&Service::MissileBombSubItemTemplate, 6, 0, "ccccccc/ccccccc/ccccccc/cccc.../cccc.../cccc..."},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.after);
        TestLevel level("ccccccc/ccccccc/ccccccc/ccccccc/ccccccc/ccccccc");
        Launch(level, Planes().*c.source, level.ItemAt(c.x, c.y));
        EXPECT_EQ(level.Picture(), c.after);
    }
}

// Calls the item and not its cell, with a new wave each time, so neighbours stay untouched and
// repeated calls all count.
static void HitAlone(ItemBase& item) { item.TryExecute(ExecuteBy(ExecuteType::Rocket, ExecuteClass::Booster)); }

TEST(Planes, MissilesFollowWhatFalls) {
    TestLevel level("c..r/c..c/c..c/c..c");
    Launch(level, Planes().MissileSubItemTemplate, level.ItemAt(3, 3), [&](PlaneMissileSubItem&) {
        // The three crates under the target vanish in mid flight, so the cube drops from row 3 to
        // row 0. It must still be hit there, and the untouched left column shows that nothing else
        // was.
        for (int y = 0; y < 3; ++y) HitAlone(*level.ItemAt(3, y));
    });
    EXPECT_EQ(level.Picture(), "c.../c.../c.../c...");
}

TEST(Planes, MissilesLookForAnotherTarget) {
    struct Case {
        Template<PlaneMissileSubItem> PlaneMachineService::* source;
        const char* after;
    };
    // The plain missile turns to the other crate, so both are gone. The bomb does not: its blast
    // around column 0 reaches column 2 at most, and the crate in column 6 stays.
    const Case cases[] = {{&PlaneMachineService::MissileSubItemTemplate, "......."},
                          {&PlaneMachineService::MissileBombSubItemTemplate, "......c"}};
    for (const auto& [source, after] : cases) {
        SCOPED_TRACE(after);
        TestLevel level("c.....c");
        Launch(level, Planes().*source, level.ItemAt(0, 0),
               [&](PlaneMissileSubItem& missile) { HitAlone(*missile.TargetCell()->LogicalItem()); });
        EXPECT_EQ(level.Picture(), after);
    }
}

// ---- whole flights ----

TEST(Planes, HoldTheirCellUntilTakeOff) {
    struct Case {
        const char* board;
        int cells;
        float seconds;
    };
    // Two special items take this long to merge before their shared flight begins.
    constexpr float Merge = 0.3f;
    const Case cases[] = {{"c/r/P/c", 1, 0.23f}, {"cc/rr/PR/cc", 2, Merge + 0.23f}, {"cc/rr/PP/cc", 2, Merge + 0.9f}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.board);
        TestLevel level(c.board);
        level.Tap(0, 1);
        // Counts the cells that keep items from falling, one for a single plane and two for a
        // merged pair.
        const auto lockedCells = [&] {
            return std::ranges::count_if(level.Grid().ExistingCells,
                                         [](const Cell* cell) { return cell->FallLockCounter.IsLocked(); });
        };
        ASSERT_TRUE(level.Engine().StepUntil([&] { return lockedCells() == c.cells; }, 1));
        // The seconds count from the tap, but the wait above ends for a pair only after the merge,
        // so that part is taken off again. For the pair "PR" this leaves 0.53 - 0.3 - 0.1 = 0.13
        // seconds, still locked; 0.2 seconds later the cells must be free.
        level.Engine().StepSeconds(c.seconds - Merge * float(c.cells - 1) - 0.1f);
        EXPECT_EQ(lockedCells(), c.cells);
        level.Engine().StepSeconds(0.2f);
        EXPECT_EQ(lockedCells(), 0);
        // The cells are free, but the flight goes on and still holds the logic lock.
        EXPECT_TRUE(StateService::Instance().LogicLock.IsLocked());
        level.RunUntilSettled();
    }
}

/// Checks the seconds from the tap to each salvo, which result from the waits and speeds along the path.
TEST(Planes, FireTheirSalvosInTime) {
    struct Case {
        const char* board;
        std::vector<float> salvos;
        int missiles;
    };
    for (const auto& [board, salvos, missiles] :
         {Case{"ccccccccc/........./........./P........", {0.84f}, 3},
          Case{"ccccccccc/........./........./PP.......", {2.2f, 2.4f, 2.6f}, 9}}) {
        SCOPED_TRACE(board);
        // Nine layers on each crate of the top row keep enough targets alive for all missiles of a
        // flight.
        TestLevel level(board, {.adjust = [](auto& file) {
                            for (int x = 0; x < 9; ++x) SetLayers(file, x, 3, 9);
                        }});
        level.Tap(0, 0);
        // Missiles come and go during the flight, so they are counted by their ids. The time is
        // noted once per frame with new ids, so a salvo must appear within a single frame to count
        // as one.
        std::unordered_set<uint32_t> seen;
        std::vector<float> times;
        for (int frame = 1; frame < 400; ++frame) {
            level.Step();
            const size_t before = seen.size();
            for (const PlaneMissileSubItem* const missile : MissilesInFlight(level)) seen.insert(missile->InstanceId);
            if (seen.size() > before) times.push_back(float(frame) / 60);
        }
        EXPECT_EQ(int(seen.size()), missiles);
        ASSERT_EQ(times.size(), salvos.size());
        for (size_t i = 0; i < salvos.size(); ++i) EXPECT_NEAR(times[i], salvos[i], 0.04f);
        level.RunUntilSettled();
    }
}

/// Each airplane is drawn over the next; their orders are restored when they are recycled.
TEST(Planes, FormationsStartFromTheOrdersOfTheirTemplate) {
    TestLevel level("ccccc/...../PP.PP", {.adjust = [](auto& file) {
                        for (int x = 0; x < 5; ++x) SetLayers(file, x, 2, 9);
                    }});
    const auto orders = [&] {
        std::vector<int> found;
        for (const PlaneDoubleAirplaneSubItem* const plane :
             level.Grid().Container->GetComponentsBelow<PlaneDoubleAirplaneSubItem>())
            found.push_back(plane->Object()->GetComponentBelow<SpriteRenderer>()->Order());
        // Sorted, because the search may find the recycled airplanes in another sequence.
        std::ranges::sort(found);
        return found;
    };
    level.Tap(0, 0);
    // Half a second covers the merge and reaches into the flight, with all three airplanes
    // present.
    level.Step(30);
    const std::vector<int> first = orders();
    ASSERT_EQ(first.size(), 3u);
    level.RunUntilSettled();
    // The second pair starts after the first airplanes went back to their pool. Orders that were
    // shifted for the first flight and not restored would be shifted twice here.
    level.Tap(3, 0);
    level.Step(30);
    EXPECT_EQ(orders(), first);
}

/// They are drawn above the dimmed board and wait long enough for the player to read the text.
TEST(Planes, WaitLongerInATutorial) {
    TestLevel level("cccc/..../P...");
    level.ItemAt(0, 0)->IsTutorialItem = true;
    level.Tap(0, 0);
    // A single plane usually frees its cell after about 0.23 seconds; in a tutorial it is still
    // held after 1.7.
    level.Engine().StepSeconds(1.7f);
    EXPECT_TRUE(level.At(0, 0).FallLockCounter.IsLocked());
    // Collects the layers of all sortable parts in a set, so the comparison fails if even one part
    // stays on another layer.
    const auto layersBelow = [](const Component* part) {
        std::set<int> layers;
        for (const Sortable* const renderer : part->Object()->GetComponentsBelow<Sortable>())
            layers.insert(renderer->LayerId());
        return layers;
    };
    const std::set<int> tutorialLayer{SortingLayerUtils::TutorialLayerId};
    EXPECT_EQ(layersBelow(level.Grid().Container->GetComponentBelow<PlaneAbstractSubItem>()), tutorialLayer);
    ASSERT_TRUE(level.Engine().StepUntil([&] { return !MissilesInFlight(level).empty(); }, 3));
    EXPECT_EQ(layersBelow(MissilesInFlight(level)[0]), tutorialLayer);
    level.RunUntilSettled();
    // The settled board does not wait for the last particles, so they get two more seconds before
    // the container is searched for any that remain.
    level.Engine().StepSeconds(2);
    EXPECT_EQ(level.Picture(), "..../..../....");
    EXPECT_TRUE(level.Grid().Container->GetComponentsBelow<ParticleSystem>().empty());
}

// ---- interruptions ----

static const std::pair<const char*, int> Boards[] = {  // with the frames that the flight takes
    {"rcgy/rPby/rgbr/gryb", 170},
    {"rcgy/rPRy/rgbr/gryb", 190},
    {"rcgy/rPBy/rgbr/gryb", 190},
    {"rcgy/rPMy/rgbr/gryb", 300},
    {"rcgy/rPPy/rgbr/gryb", 300}};
// Each flight is cut off at this many evenly spread frames. For 170 frames the division gives 21,
// 42, 63 and so on up to 170, the end of the flight.
static constexpr int Moments = 8;

// Keeps the log lines that begin with an exception or an error and drops the others. Comparing the
// result with an empty list prints the lines themselves when a test fails.
static std::vector<std::string> Complaints(TestLevel& level) {
    std::vector<std::string> lines = level.Engine().Log();
    std::erase_if(lines,
                  [](const std::string& line) { return !line.starts_with("exception") && !line.starts_with("error"); });
    return lines;
}

TEST(Planes, LeaveNothingBehindOnARetry) {
    for (const auto& [board, frames] : Boards) {
        TestLevel level(board, {.endlessRefill = "rgby"});
        for (int moment = 1; moment <= Moments; ++moment) {
            SCOPED_TRACE(testing::Message() << board << " after " << frames * moment / Moments << " frames");
            // (1, 2) is the "P" in the second row from the top. What stands to its right decides
            // whether it flies alone or merges with "R", "B", "M" or another "P".
            level.Tap(1, 2);
            level.Step(frames * moment / Moments);
            level.Retry();
            // Looked at before a frame has passed, so the retry itself must have removed whatever
            // was flying.
            EXPECT_TRUE(level.Grid().Container->GetComponentsBelow<PlaneAbstractSubItem>().empty());
            level.RunUntilSettled();
            EXPECT_EQ(level.Picture(), board);
            EXPECT_EQ(Complaints(level), std::vector<std::string>());
        }
    }
}

TEST(Planes, LetTheLevelBeLeft) {
    for (const auto& [board, frames] : Boards) {
        for (int moment = 1; moment <= Moments; ++moment) {
            SCOPED_TRACE(testing::Message() << board << " after " << frames * moment / Moments << " frames");
            // Leaving ends the level, so each moment needs a new one, while the retries above
            // share theirs.
            TestLevel level(board, {.endlessRefill = "rgby"});
            level.Tap(1, 2);
            level.Step(frames * moment / Moments);
            level.Leave();
            // A few frames after leaving give anything still scheduled the chance to run and
            // complain about objects that are gone.
            level.Engine().Step(5);
            EXPECT_EQ(Complaints(level), std::vector<std::string>());
        }
    }
}

TEST(Planes, FlyOnWhenTheLevelIsWon) {
    for (const auto& [board, frames] : Boards) {
        SCOPED_TRACE(board);
        TestLevel level(board, {.endlessRefill = "rgby"});
        level.Tap(1, 2);
        level.Step(frames / 2);
        StateService& state = StateService::Instance();
        // Set in the middle of the flight. The planes must finish all the same, since the locks
        // they hold are released along their way.
        state.LevelWinFlowStarted = true;
        // Six seconds are more than the 150 frames that remain of the longest flight.
        level.Engine().StepSeconds(6);
        EXPECT_EQ(state.LogicLock.Count(), 0);
        EXPECT_EQ(state.FallLock.Count(), 0);
        // The locks of single cells are counted apart from the two shared ones, so all three kinds
        // have to return to zero.
        for (const Cell* const cell : level.Grid().ExistingCells) EXPECT_EQ(cell->FallLockCounter.Count(), 0);
        EXPECT_EQ(Complaints(level), std::vector<std::string>());
    }
}
