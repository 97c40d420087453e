#include "board/Level.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/fall/LevelFillService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelMoveService.h"
#include "board/goals/LevelScoreService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/specials/RocketService.h"
#include "engine/animation/AnimatorFile.h"
#include "engine/render/SpriteRenderer.h"
#include "game/WholeGame.h"
#include "items/Looks.h"
#include "items/specials/MagnetItem.h"
#include "items/specials/MagnetItemIdleEffect.h"
#include "items/specials/RocketItem.h"
#include "protocol/level/LevelData.pb.h"

// Crates stand still and take any hit, so a board of them shows which cells an effect reaches.

TEST(SpecialItems, GroupSizeDecidesWhatIsMade) {
    struct Case {
        const char* before;
        const char* after;
    };
    const Case cases[] = {
        {"rr/rr", "../.."},         {"rrg/rrr", ".../R.g"},
        {"rrr/rrr", ".../R.."},     {"rrr/rrr/rgg", ".../.../Bgg"},
        {"rrrr/rrrr", "..../B..."}, {"rrr/rrr/rrr", ".../.../M.."},
    };
    for (const auto& [before, after] : cases) {
        SCOPED_TRACE(before);
        TestLevel level(before);
        level.Tap(0, 0);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), after);
        if (auto* const magnet = dynamic_cast<MagnetItem*>(level.ItemAt(0, 0)))
            EXPECT_EQ(magnet->TargetMatchType(), MatchType::Red);
    }
}

TEST(SpecialItems, ReachTheirCells) {
    struct Case {
        const char* before;
        int x, y;
        const char* after;
        int levelNo = 100;
    };
    constexpr int KnownTargets = 5;  // in this level planes fly to (6, 1), (7, 4) and (6, 7)
    const Case cases[] = {
        {"ccc/cRc/ccc", 1, 1, "c.c/c.c/c.c"},
        {"ccc/cHc/ccc", 1, 1, "ccc/.../ccc"},
        {"ccccc/ccccc/ccBcc/ccccc/ccccc", 2, 2, "ccccc/c...c/c...c/c...c/c...c"},  // it falls between its blasts
        {"rcc/cMc/ccr", 1, 1, "..c/.../c.."},  // beside a pulled cube it counts as a match
        {"rrR", 0, 0, "..R"},                  // a match sets nothing off
        {"cccc/RcHc/cccc", 0, 1, ".ccc/.cRc/.ccc"},
        {"cccc/HcRc/cccc", 0, 1, "cc.c/..../cc.c"},  // one sets off the next
        // two that touch
        {"ccccc/ccccc/ccRRc/ccccc/ccccc", 2, 2, "cc.cc/cc.cc/...../cc.cc/cc.cc"},
        {"ccccccc/ccccccc/ccccccc/cccBRcc/ccccccc/ccccccc", 3, 2, "cc...cc/cc...cc/......./......./......./cc...cc"},
        {"cccc/cccc/cccc/BRcc", 0, 0, "..cc/..cc/..../...."},  // halves start outside the board too
        {"ccccccc/ccccccc/ccccccc/ccccccc/cccBBcc/ccccccc/ccccccc/ccccccc/ccccccc", 3, 4,
         "ccccccc/ccccccc/c.....c/c.....c/c.....c/c.....c/c.....c/c.....c/c.....c"},  // falls as far as its first blast
                                                                                      // has cleared
        {"ccccccc/rcccMBc", 4, 0, "..c..../..c...."},
        {"cccrc/ccMMc/ccccc", 2, 1, "...../...../....."},
        {"cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/Pccccccc", 0, 0,
         "ccccc.../cccccc.c/ccccccc./cccccc../ccccccc./cccccc.c/ccccc.../.ccccc.c", KnownTargets},
        {"cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/PRcccccc", 0, 0,
         "......../cccccc../cccccc../......../cccccc../cccccc../......../..cccc..", KnownTargets},
        {"cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/PBcccccc", 0, 0,
         "cccc..../cccc..../cccc..../ccccc.../cccc..../cccc..../cccc..../..cc....", KnownTargets},
        {"cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/cccccccc/PMrccccc", 0, 0,
         "ccccc.../cccccc.c/ccccccc./cccccc../ccccccc./cccccc.c/ccccc.../...ccc.c",
         KnownTargets},  // a missile from each of three cells
        {"c.c.c/...../c.c.c/...../c.c.c/...../PP...", 0, 0,
         "...../...../...../...../...../...../....."},  // nine missiles
        // a third one adds to the score alone
        {"ccccc/ccccc/cRRRc/ccccc/ccccc", 2, 2, "cc.cc/cc.cc/...../cc.cc/cc.cc"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.before);
        TestLevel level(c.before, {.adjust = [&](auto& file) { file.set_levelno(c.levelNo); }});
        level.Tap(c.x, c.y);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), c.after);
    }
}

TEST(SpecialItems, AMagnetLosesItsFlashWhenItEndsEarly) {
    for (const bool isTapped : {true, false}) {
        TestLevel level("rrr/rrr/rrr");
        level.Tap(0, 0);
        const auto isMagnet = [&] { return dynamic_cast<MagnetItem*>(level.ItemAt(0, 0)) != nullptr; };
        ASSERT_TRUE(level.Engine().StepUntil(isMagnet));
        ItemBase* const magnet = level.ItemAt(0, 0);
        const SpriteRenderer& flash = *magnet->SpriteRenderers()[2];
        ASSERT_TRUE(level.Engine().StepUntil([&] { return flash.Alpha() > 0.5f; }));
        if (isTapped)
            magnet->TryExecute(ExecuteBy(ExecuteType::Self, ExecuteClass::Automated));
        else
            magnet->Remove();
        level.Step(2);
        EXPECT_EQ(flash.Alpha(), 0) << isTapped;
    }
}

/// Whatever clips, flights and falls have done to a pooled item, the next one that comes out of it looks new.
TEST(PooledItems, ComeBackAsNew) {
    TestLevel level(".");
    std::vector<int> types{ItemType::CubeItem, ItemType::BalloonItem, ItemType::JarItem, ItemType::CoinItem};
    for (int type = ItemType::RocketItem; type <= ItemType::DoublePlaneMachineComboItem; ++type) types.push_back(type);
    int frames = 1;
    for (const int type : types) {
        Data::Level::ItemData record;
        record.set_itemtype(type);
        record.set_color(1);
        ItemBase* item = nullptr;
        const auto create = [&] {
            item = ItemBuilder::Instance().CreateItemInCell(level.At(0, 0), record);
            return Looks(*item->Object());
        };
        const std::string fresh = create();
        const SceneObject* const object = item->Object();
        const auto reuse = [&](const std::string& after) {
            item->Object()->SetLocalScale(0.7f);
            item->ItemFall->OnFallStarted.Raise();
            level.Step(frames = 1 + frames * 37 % 61);
            item->Remove();
            EXPECT_EQ(create(), fresh) << ItemTypeExtensions::ToItemName(type) << " after " << after;
            EXPECT_EQ(item->Object(), object);
        };
        reuse("its fall");
        for (Animator* const animator : object->GetComponentsBelow<Animator>(Inactive::Include))
            for (const auto& state : animator->File()->content->layers[0].states) {
                animator->SetEnabled(true);
                animator->PlayAt(state.id, 0);
                reuse(state.name);
            }
        item->Remove();
    }
}

/// The gleam runs over one magnet of the board. That magnet belongs to the whole game's pool and outlives the level.
TEST(SpecialItems, AMagnetLeavesItsGleamInTheLevel) {
    TestLevel level("M");
    ApplicationPoolingService::Instance().InitializeItemPool<IPoolable>("MagnetItem", 1, 0);
    level.Retry();
    const Ref<SceneObject> magnet = level.ItemAt(0, 0)->Object();
    const auto hasGleam = [&] { return magnet->GetComponentBelow<MagnetItemIdleEffect>(Inactive::Include) != nullptr; };
    ASSERT_TRUE(level.Engine().StepUntil(hasGleam, 60));
    level.Leave();
    level.Engine().Step();
    ASSERT_TRUE(magnet);
    EXPECT_FALSE(hasGleam());
}

/// Two cubes come in just before a magnet combo explodes. The first still gets its ray; the second waits above the
/// board when the made items go off.
TEST(SpecialItems, MagnetCombosLeaveLateCubesAsTheyAre) {
    for (int frames = 46; frames < 54; ++frames) {  // it explodes at 50
        SCOPED_TRACE(frames);
        TestLevel level("MB..");
        level.Tap(1, 0);
        level.Step(frames);
        Data::Level::ItemData red;
        red.set_itemtype(ItemType::CubeItem);
        red.set_color(int(MatchType::Red));
        ItemBuilder::Instance().CreateItemInCell(level.At(2, 0), red);
        const auto lock = level.At(3, 0).FallLockCounter.Hold();  // as of a rocket in that column
        const ItemBase* const second = ItemBuilder::Instance().CreateItemInCell(level.At(3, 0), red, Vec3(3, 5, 0));
        level.Step(120);
        EXPECT_EQ(second->MatchType, MatchType::Red);
    }
}

/// Every cube of the colour and the cells of both items become rockets, alternately vertical and horizontal.
TEST(SpecialItems, MagnetMultipliesRockets) {
    TestLevel level("ccccc/crccc/ccMRc/ccccc/ccccc", {.goals = {{GoalType::MagnetGoal, 9}, {GoalType::RocketGoal, 9}}});
    level.Tap(2, 2);
    level.RunUntilSettled();
    const std::string across = "c.c.c/c.c.c/...../c.c.c/c.c.c", upright = "cc.cc/...../...../cc.cc/cc.cc";
    EXPECT_TRUE(level.Picture() == across || level.Picture() == upright) << level.Picture();
    EXPECT_EQ(LevelGoalService::Instance().GetGoalCount(GoalType::MagnetGoal), 8);
    EXPECT_EQ(LevelGoalService::Instance().GetGoalCount(GoalType::RocketGoal), 6);  // those it made
}

static void SetLayers(Data::Level::LevelData& level, int x, int y, int layers) {
    level.mutable_columndata(x)->mutable_celldata(y)->mutable_itemdata(0)->set_layercount(layers);
}

/// Checks when each layer of a crate breaks, in seconds from the tap.
TEST(SpecialItems, HitAtTheExpectedTimes) {
    constexpr double Merge = 0.3, Blast = 0.083;
    constexpr double MadeBy8 = Merge + 8 / 14.0 + 0.5083 + 0.3;  // a magnet's items go off, the farthest 8 cells away
    constexpr double Flight = 1.78;                              // of airplane and missile
    constexpr int Layers = 12;
    struct Case {
        const char* board;
        int x, y;
        std::vector<double> hits;
    };
    const Case cases[] = {
        {"Hccc", 3, 0, {2.2 / 14}},  // 14 cells a second, 0.3 cells ahead
        {"Bc", 1, 0, {Blast, 0.75 + 2 * Blast}},
        {"BBc", 2, 0, {Merge + 0.9, Merge + 0.9 + 0.13 + 0.55}},
        {"HHccc", 4, 0, {Merge + 3.2 / 14}},
        {"BHcccc", 5, 0, {Merge + 1 + 3.2 / 14}},
        {"MMcccc", 5, 0, {Merge + 2.383 + (5 - 0.6 - 1.5) / 13.42}},
        {"Mcccr", 3, 0, {0.5083 + 4 / 14.0}},                                // waits when the last ray has arrived
        {"MBc.....r", 2, 0, {MadeBy8 + Blast, MadeBy8 + 0.75 + 2 * Blast}},  // bombs made by the magnet all at once
        // Three missiles at one target, the later the slower.
        {"P....c", 5, 0, {Flight + Blast, Flight + 0.07 + Blast, Flight + 0.19 + Blast}},
        {"PR....c", 6, 0, {Merge + Flight, Merge + Flight + 0.07, Merge + Flight + 0.19}},
        {"PB....c", 6, 0, {Merge + Flight, Merge + Flight + 0.07, Merge + Flight + 0.19}},
        {"PM......rc", 9, 0, {MadeBy8 + 0.95, MadeBy8 + 1.1, MadeBy8 + 1.14}},
        {"PP....c", 6, 0, {3.12, 3.17, 3.27, 3.32, 3.37, 3.47, 3.52, 3.57, 3.67}},  // three salvos
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.board);
        TestLevel level(c.board, {.adjust = [&](auto& file) { SetLayers(file, c.x, c.y, Layers); }});
        ItemBase* const crate = level.ItemAt(c.x, c.y);
        level.Tap(0, 0);
        const double start = Time::Game();
        std::vector<double> hits;
        for (int layers = Layers; Time::Game() < start + 5; level.Step())
            if (crate->LayerCount() < layers) {
                layers = crate->LayerCount();
                hits.push_back(Time::Game() - start);
            }
        ASSERT_EQ(hits.size(), c.hits.size());
        for (size_t i = 0; i < hits.size(); ++i) EXPECT_NEAR(hits[i], c.hits[i], 0.06);
    }
}

/// A crate between two of the bombs is hit once by each blast, not once by each bomb.
TEST(SpecialItems, BombsOfAMagnetShareTheirBlasts) {
    TestLevel level("ccccccc/rcccMBc", {.adjust = [](auto& file) { SetLayers(file, 4, 1, 3); }});
    ItemBase* const crate = level.ItemAt(4, 1);
    level.Tap(4, 0);
    level.RunUntilSettled();
    EXPECT_EQ(crate->LayerCount(), 1);
}

/// The bomb's second blast lets red cubes in while the magnet waits to take those it holds.
TEST(SpecialItems, MagnetTakesCubesThatComeLate) {
    TestLevel level("yByyrM", {.refill = {"brg", "rg", "brg", "", "g", "g"}});
    level.Tap(1, 0);
    level.Step(30);
    level.Tap(5, 0);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "gggygg");
}

/// A bomb that a magnet's ray has pushed out of its column goes off there; it must not come back from its pool.
TEST(SpecialItems, StayAwayWhenTheyGoOffOutsideTheBoard) {
    TestLevel level("B", {.refill = {"r"}});
    ItemBase* const bomb = level.ItemAt(0, 0);
    level.Tap(0, 0);
    level.Step(10);
    LevelFillService::Instance().ReturnItemsToFill(0, {bomb});
    StateService::Instance().FallLock.Increase();
    level.Step(80);
    StateService::Instance().FallLock.Decrease();
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "r");
}

/// A bomb that was pushed out of its column comes back for the player to use. The crate beside it has already taken the
/// blasts that the combo's bombs share.
TEST(SpecialItems, WorkAfterAMagnetComboHasLostThem) {
    TestLevel level("MBcr", {.adjust = [](auto& file) { SetLayers(file, 2, 0, 3); }});
    level.Tap(0, 0);
    const auto bomb = [&] { return level.ItemAt(3, 0); };
    ASSERT_TRUE(level.Engine().StepUntil([&] { return bomb()->ItemType == ItemType::BombItem; }));
    LevelFillService::Instance().ReturnItemsToFill(3, {bomb()});
    level.RunUntilSettled();
    ASSERT_EQ(level.Picture(), "..cB");
    level.Tap(3, 0);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "....");
}

/// An item created by another item counts for the goal but scores nothing.
TEST(SpecialItems, ScoreOnlyWhenThePlayerMadeThem) {
    TestLevel level("RgR");
    const LevelScoreService& score = LevelScoreService::Instance();
    const int before = score.CurrentScore;
    level.Tap(0, 0);
    level.RunUntilSettled();
    EXPECT_EQ(score.CurrentScore - before, ItemScoreConstants::RocketItem);
    static_cast<SpecialItem*>(level.ItemAt(2, 0))->GeneratedByAnotherItem = true;
    level.Tap(2, 0);
    level.RunUntilSettled();
    EXPECT_EQ(score.CurrentScore - before, ItemScoreConstants::RocketItem);
}

// ---- interruptions ----

static const std::pair<const char*, int> Boards[] = {
    // with the frames that the effect takes
    {"rcgy/rRby/rgbr/gryb", 70},  {"rcgy/rBby/rgbr/gryb", 80},  {"rcgy/rMby/rgbr/gryb", 100},
    {"rcgy/rRRy/rgbr/gryb", 80},  {"rcgy/rRBy/rgbr/gryb", 140}, {"rcgy/rBBy/rgbr/gryb", 150},
    {"rcgy/rMRy/rgbr/gryb", 240}, {"rcgy/rMBy/rgbr/gryb", 240}, {"rcgy/rMMy/rgbr/gryb", 280},
    {"rcgy/rrry/rrrr/gryb", 60},  {"rcgy/rPRy/rgbr/gryb", 150}, {"rcgy/rPBy/rgbr/gryb", 180},
    {"rcgy/rPMy/rgbr/gryb", 300}, {"rcgy/rPPy/rgbr/gryb", 260},
};
static constexpr int Moments = 4;

static std::vector<std::string> Complaints(TestLevel& level) {
    std::vector<std::string> lines = level.Engine().Log();
    std::erase_if(lines,
                  [](const std::string& line) { return !line.starts_with("exception") && !line.starts_with("error"); });
    return lines;
}

TEST(SpecialItems, LeaveNothingBehindOnARetry) {
    for (const auto& [board, frames] : Boards) {
        TestLevel level(board, {.endlessRefill = "rgby"});
        for (int moment = 1; moment <= Moments; ++moment) {
            SCOPED_TRACE(testing::Message() << board << " after " << frames * moment / Moments << " frames");
            level.Step(40);  // the flash of a double bomb takes touches, and outlasts the attempt
            level.Tap(1, 2);
            EXPECT_EQ(LevelMoveService::Instance().MovesDone, 1);
            level.Step(frames * moment / Moments);
            level.Retry();
            EXPECT_EQ(level.Picture(), board);
            EXPECT_FALSE(RocketService::Instance().AnyRocketExists());
            level.RunUntilSettled();
            EXPECT_EQ(level.Picture(), board);
            EXPECT_EQ(Complaints(level), std::vector<std::string>());
        }
    }
}

TEST(SpecialItems, LetTheLevelBeLeft) {
    for (const auto& [board, frames] : Boards) {
        for (int moment = 1; moment <= Moments; moment += 2) {
            SCOPED_TRACE(testing::Message() << board << " after " << frames * moment / Moments << " frames");
            TestLevel level(board);
            level.Tap(1, 2);
            level.Step(frames * moment / Moments);
            level.Leave();
            level.Engine().Step(5);
            EXPECT_EQ(Complaints(level), std::vector<std::string>());
        }
    }
}

/// An effect that wins the level still runs to its end.
TEST(SpecialItems, LetTheLevelBeWon) {
    for (const auto& [board, frames] : Boards) {
        SCOPED_TRACE(board);
        TestLevel level(board, {.goals = {{GoalType::CrateGoal, 1}}, .endlessRefill = "rgby", .shuffles = true});
        level.Tap(1, 2);
        ASSERT_TRUE(level.Engine().StepUntil([&] { return level.IsOver(); }, 10));
        level.Engine().StepSeconds(6);
        EXPECT_FALSE(RocketService::Instance().AnyRocketExists());
        EXPECT_EQ(StateService::Instance().FallLock.Count(), 0);
        for (const Cell* const cell : level.Grid().ExistingCells) EXPECT_EQ(cell->FallLockCounter.Count(), 0);
        EXPECT_EQ(Complaints(level), std::vector<std::string>());
    }
}

TEST(SpecialItems, AreDeterministic) {
    for (const auto& [board, frames] : Boards) {
        SCOPED_TRACE(board);
        const auto play = [&, board = board] {
            TestLevel level(board, {.endlessRefill = "rgby"});
            level.Tap(1, 2);
            std::vector<uint64_t> sums;
            for (int i = 0; i < 360; ++i) {
                level.Step();
                sums.push_back(level.Checksum());
            }
            return sums;
        };
        EXPECT_EQ(play(), play());
    }
}

// ---- in the whole game ----

class SpecialItemsInPlay : public WholeGame {};

/// The board slides in when a level opens, and rockets fly over all of it nevertheless.
TEST_F(SpecialItemsInPlay, RocketsCrossTheBoard) {
    OpenLevel(33);
    constexpr int row = 4;
    const Grid& grid = *Level::Instance().Grid;
    Cell& cell = *grid.Item(4, row);
    cell.LogicalItem()->Remove();
    Data::Level::ItemData rocket;
    rocket.set_itemtype(ItemType::RocketItem);
    rocket.set_orientation(RocketItem::Horizontal);
    ItemBuilder::Instance().CreateItemInCell(cell, rocket);
    std::vector<std::pair<ItemBase*, uint32_t>> items;
    for (const Cell* const inRow : grid.GetRow(row))
        if (inRow->Exist) items.emplace_back(inRow->LogicalItem(), inRow->LogicalItem()->InstanceId);
    engine->Tap(cell.LogicalItem()->Object()->Position().XY());
    engine->StepSeconds(0.6f);
    for (const auto& [item, instanceId] : items) EXPECT_TRUE(item->Removed || item->InstanceId != instanceId);
}
