#include "board/Level.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelScoreService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/loading/LevelDataRules.h"
#include "device/AudioService.h"
#include "engine/render/SpriteRenderer.h"
#include "items/CeilItem.h"
#include "items/obstacles/birds/BirdHouseThrowSubItem.h"
#include "items/obstacles/covers/ChainItem.h"
#include "items/obstacles/generators/CannonThrowSubItem.h"
#include "level_text/LevelText.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/SimplePlayer.h"

namespace {

using namespace GoalType;

ExecuteBy Rocket() { return {ExecuteType::Rocket, ExecuteClass::Booster}; }
void Hit(TestLevel& level, int x, int y) { level.At(x, y).TryExecuteLogicalItem(Rocket()); }
int Left(int goalType) { return LevelGoalService::Instance().GetGoalCount(goalType); }
int Count(const std::string& picture, char letter) { return int(std::ranges::count(picture, letter)); }

std::shared_ptr<Data::Level::LevelData> ReadLevel(const std::string& text) {
    auto level = std::make_shared<Data::Level::LevelData>(LevelText::Read("planes none\n" + text).level);
    level->set_levelno(1000);
    LevelDataRules::Complete(*level);
    return level;
}

TEST(Obstacles, ScoreAndCountForTheirGoals) {
    struct Case {
        const char* picture;
        int goalType, hits, counted, score;
    };
    const Case cases[] = {
        {"- -/N -", GiantGnomeGoal, 4, 1, 5000},
        {"- -/t3 -", CanTossGoal, 3, 3, 750},
        {"- -/Errb -", PopsicleGoal, 3, 3, 3000},
        {"L>4 - - -", LogGoal, 3, 1, 2000},
        {"S2 S5", StoneGoal, 2, 2, 1000},
        {"w .", BillboardGoal, 1, 1, 500},
        {"i .", IceGoal, 1, 1, 500},
        {".v .", IvyGoal, 1, 1, 500},
        {".x .", ChainGoal, 1, 1, 500},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.picture);
        TestLevel level(c.picture, {.goals = {{c.goalType, 9}}});
        LevelScoreService::Instance().Enabled = true;
        for (int i = 0; i < c.hits; ++i) Hit(level, 0, 0);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture().find_first_not_of("./"), std::string::npos) << level.Picture();
        EXPECT_EQ(9 - Left(c.goalType), c.counted);
        EXPECT_EQ(LevelScoreService::Instance().CurrentScore, c.score);
    }
}

// ---- large items ----

TEST(Giants, CountEachMissileOnceWhicheverCellItAimsAt) {
    TestLevel level("- -/N3 -");
    const auto missile = [](uintptr_t i) { return reinterpret_cast<PlaneMissileSubItem*>(i + 1); };  // only compared
    EXPECT_FALSE(level.ItemAt(0, 0)->PlaneMachineHitAndPreHitCheck(missile(0)));
    EXPECT_FALSE(level.ItemAt(1, 1)->PlaneMachineHitAndPreHitCheck(missile(0)));
    EXPECT_FALSE(level.ItemAt(1, 0)->PlaneMachineHitAndPreHitCheck(missile(1)));
    EXPECT_TRUE(level.ItemAt(0, 1)->PlaneMachineHitAndPreHitCheck(missile(2)));
}

TEST(CanToss, LosesOneCanForEachCubeThatSharesAnEdge) {
    for (const auto& [cans, left] : {std::pair(4, 7), {1, 8}}) {
        TestLevel level(". - -/r t" + std::to_string(cans) + " -/r r g", {.goals = {{CanTossGoal, 9}}});
        level.Tap(0, 0);
        level.RunUntilSettled();
        EXPECT_EQ(Left(CanTossGoal), left);
    }
}

TEST(CanToss, TakesABombOnceInEveryCell) {
    TestLevel level("- -/t9 -");
    const ExecuteBy bomb(ExecuteType::Bomb, ExecuteClass::Booster);
    for (int pass = 0; pass < 2; ++pass)
        for (Cell* const cell : level.Grid().ExistingCells) cell->TryExecuteLogicalItem(bomb);
    EXPECT_EQ(level.ItemAt(0, 0)->LayerCount(), 5);
}

TEST(Log, FreesItsFarthestCellFirstAndEatsOneCellAtATime) {
    TestLevel level("g b y p/- - - L<4");
    Hit(level, 2, 0);
    Hit(level, 2, 0);
    level.Engine().StepSeconds(0.25f);
    EXPECT_EQ(level.Picture(), "gbyp/.LLL");
    level.Engine().StepSeconds(0.2f);
    EXPECT_EQ(level.Picture(), ".byp/g.LL");
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "..yp/gbLL");
}

// ---- stones and billboards ----

TEST(Stone, BreaksInWavesFromTheCellThatWasHit) {
    TestLevel level("S S1 S S S:9");
    Hit(level, 1, 0);
    for (const char* const expected : {"S.SSS", "...SS", "....S"}) {
        level.Step(7);
        EXPECT_EQ(level.Picture(), expected);
    }
}

TEST(Billboard, ExplodesOnlyWhenEveryBulbIsLit) {
    TestLevel level("w . w:9/w w .", {.goals = {{BillboardGoal, 4}}});
    for (const int x : {0, 0, 1}) Hit(level, x, 0);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "w.w/ww.");
    EXPECT_FALSE(level.ItemAt(0, 0)->IsMissileTargetable());
    Hit(level, 0, 1);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "..w/...");
    EXPECT_EQ(Left(BillboardGoal), 1);
}

// ---- what spreads ----

TEST(Ice, GrowsAfterAMoveThatBreaksNone) {
    struct Case {
        const char *before, *after;
        int goal;
    };
    const Case cases[] = {
        {"r r c3 c i b", "..ccii", 6},  {"r r c3 . i b", "..ciib", 6},  {"r r i c i b", "...cib", 4},
        {"r r c3 ik b b", "..ckbb", 5}, {"r r c3 iv b b", "..cibb", 5},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.before);
        TestLevel level(c.before, {.goals = {{IceGoal, 5}}});
        level.Tap(0, 0);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), c.after);
        EXPECT_EQ(Left(IceGoal), c.goal);
    }
}

TEST(Spreaders, CoverTheFreeCellsAroundThem) {
    TestLevel basket("g - - ./gx N - ./h c b y", {.goals = {{IvyBasketGoal, 2}, {IvyGoal, 1}}});
    Hit(basket, 0, 0);
    basket.RunUntilSettled();
    EXPECT_EQ(basket.Picture(ItemLayer::Ceil), "..../x.../vv..");
    EXPECT_EQ(Left(IvyGoal), 3);
    EXPECT_EQ(Left(IvyBasketGoal), 1);
}

TEST(Spreaders, DoNotWinTheLevelBeforeTheirBubblesCount) {
    TestLevel level("S s gU b", {.goals = {{SoapGoal, 1}, {BubbleGoal, 0}}});
    Hit(level, 1, 0);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(ItemLayer::Floor), ".UU.");
    EXPECT_EQ(Left(BubbleGoal), 1);
    EXPECT_FALSE(level.IsOver());
}

TEST(Ivy, PassesHitsDownUntilItHasLanded) {
    TestLevel level("h g b");
    Hit(level, 0, 0);
    level.Step(3);
    Hit(level, 1, 0);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture() + level.Picture(ItemLayer::Ceil), "..bvv.");
    Hit(level, 1, 0);
    EXPECT_EQ(level.Picture(ItemLayer::Ceil), "v..");
}

TEST(Chain, LetsGoOfItsNeighbours) {
    TestLevel level("gx ./bx ./gx .");
    const auto chain = [&](int y) { return dynamic_cast<ChainItem*>(level.At(0, y).CeilItem()); };
    EXPECT_EQ(chain(0)->AnimationOrder(), 2);
    EXPECT_TRUE(chain(2)->Object()->Find("Body/Frame/Bottom")->IsActive());
    Hit(level, 0, 1);
    EXPECT_EQ(chain(0)->AnimationOrder(), 0);
    EXPECT_FALSE(chain(2)->Object()->Find("Body/Frame/Bottom")->IsActive());
}

// ---- popcorn and cannons ----

TEST(Popcorn, BurstsEverywhereWithTheLastPiece) {
    TestLevel level("e g e", {.goals = {{PopcornGoal, 2}, {RedCubeGoal, 1}}});
    Hit(level, 0, 0);
    EXPECT_EQ(level.Picture(), "ege");
    Hit(level, 0, 0);
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), ".g.");
}

TEST(Cannon, ThrowsNoMoreThanTheGoalNeedsAndThenExplodes) {
    TestLevel level("n g b y n<", {.goals = {{BalloonGoal, 2}}});
    Hit(level, 0, 0);
    level.RunUntilSettled();
    EXPECT_EQ(Count(level.Picture(), 'n'), 2);
    for (const int x : {0, 0, 4}) Hit(level, x, 0);
    level.RunUntilSettled();
    EXPECT_EQ(Count(level.Picture(), 'a'), 2);
    EXPECT_EQ(Count(level.Picture(), 'n'), 0);
}

TEST(Cannon, BalloonCopesWithLosingItsTarget) {
    struct Case {
        const char* what;
        std::function<void(TestLevel&)> interfere;
        const char* after;
        int goal;
    };
    const Case cases[] = {
        {"nothing happens", [](TestLevel&) {}, ".a/nc", 5},
        {"the cube breaks", [](TestLevel& level) { Hit(level, 1, 1); }, ".a/nc", 5},
        {"the cube falls", [](TestLevel& level) { Hit(level, 1, 0); }, "../na", 5},
        {"no cell is left",
         [](TestLevel& level) {
             Hit(level, 1, 1);
             level.At(1, 1).SetReserved(true);
             level.ItemAt(1, 1)->Remove();
             level.At(1, 1).SetReserved(false);
         },
         "../nc", 4},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        TestLevel level(".x g/n c", {.goals = {{BalloonGoal, 5}}});
        Hit(level, 0, 0);
        level.Step(5);
        c.interfere(level);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), c.after);
        EXPECT_EQ(Left(BalloonGoal), c.goal);
    }
}

/// A magnet's ray stops a falling cube, and the last of those behind it no longer fits into the column. It waits above
/// the board until the ray lets go.
TEST(Cannon, BalloonWaitsForATargetThatGoesBackToTheRefill) {
    for (const bool isCube : {true, false}) {
        SCOPED_TRACE(isCube);
        TestLevel level("#./#./#./n.", {.goals = {{BalloonGoal, 5}}, .refill = {"", "gbyp"}});
        ASSERT_TRUE(level.Engine().StepUntil([&] { return level.ItemAt(1, 3) != nullptr; }));
        const std::array others{level.ItemAt(1, 0), level.ItemAt(1, 1), level.ItemAt(1, 2)};
        for (ItemBase* const item : others) item->SetReserved(true);  // the newest is the only target
        Hit(level, 0, 0);
        level.Step();
        ItemBase* const newest = level.ItemAt(1, 3);
        ASSERT_TRUE(newest->Reserved());
        if (!isCube) newest->Remove();
        ItemBase* const lowest = level.ItemAt(1, 0);
        ASSERT_TRUE(level.Engine().StepUntil([&] { return lowest->PhysicalCell() == &level.At(1, 2); }));
        lowest->ItemFall->StopFallAndStickToCell();
        LockHold ray = level.At(1, 2).FallLockCounter.Hold();
        const auto balloon = level.Grid().Container->GetComponentBelow<CannonThrowSubItem>();
        ASSERT_TRUE(balloon);
        for (int frame = 0; frame < 60; ++frame) {
            level.Step();
            EXPECT_LT(balloon->Object()->LocalPosition().x, 10);
        }
        ray.Release();
        for (ItemBase* const item : others) item->SetReserved(false);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture().find('?'), std::string::npos) << level.Picture();
        EXPECT_EQ(Count(level.Picture(), 'a'), 1) << level.Picture();
        for (const Cell* const cell : level.Grid().ExistingCells)
            if (const ItemBase* const item = cell->LogicalItem()) EXPECT_NE(item->ItemType, ItemType::InvisibleItem);
    }
}

TEST(Cannon, MirrorsItsArcWhenItFacesLeft) {
    const Rect screen{{-20, -20}, {20, 20}};
    const auto right = CannonThrowSubItem::PlanPath({}, {3.5f, 2, 0}, Direction::Right, screen).WayPoints;
    const auto left = CannonThrowSubItem::PlanPath({}, {-3.5f, 2, 0}, Direction::Left, screen).WayPoints;
    EXPECT_GT(right[right.size() / 2].y, 3.5f);
    for (size_t i = 0; i < right.size(); ++i) EXPECT_NEAR(Distance(right[i], Vec3(-left[i].x, left[i].y, 0)), 0, 1e-4f);
}

// ---- birds ----

TEST(Bird, IsCollectedOnlyUncoveredAtTheBottom) {
    struct Case {
        const char *before, *after;
        int goal;
    };
    for (const Case& c : {Case{"d ./g .", "../..", 1},
                          {"d ./g ./c .", "../d./c.", 2},
                          {"d ./g ./# .", "../../#.", 1},
                          {"d ./g ./.x .", "../../d.", 2}}) {
        SCOPED_TRACE(c.before);
        TestLevel level(c.before, {.goals = {{BirdGoal, 2}}});
        for (Cell* const cell : level.Grid().ExistingCells)
            if (ItemBase* const item = cell->LogicalItemWithoutCeilItem(); item && item->ItemType == ItemType::CubeItem)
                item->Remove();
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), c.after);
        EXPECT_EQ(Left(BirdGoal), c.goal);
        if (!level.At(0, 0).CeilItem()) continue;
        Hit(level, 0, 0);
        EXPECT_EQ(Left(BirdGoal), 1);
    }
}

TEST(Bird, IsNotCollectedWhileItWaitsAboveItsCell) {
    TestLevel level("d/g", {.goals = {{BirdGoal, 1}}});
    level.ItemAt(0, 0)->Remove();
    level.Step(2);
    LockHold fall = level.At(0, 0).FallLockCounter.Hold();  // as an explosion below does
    level.Engine().StepSeconds(1);
    EXPECT_EQ(Left(BirdGoal), 1);
    fall.Release();
    level.RunUntilSettled();
    EXPECT_EQ(Left(BirdGoal), 0);
}

TEST(BirdHouse, SoundsEachLayerInTurn) {
    using enum AudioTag;
    TestLevel level("- -/D -");
    std::vector<AudioTag> played;
    const auto listener =
        AudioService::Instance().OnPlayed.Subscribe([&](AudioTag tag, const AudioClip&) { played.push_back(tag); });
    for (int hit = 0; hit < 5; ++hit) Hit(level, 0, 0);
    EXPECT_EQ(played, (std::vector{Item_Birdhouse_Explode_1, Item_Birdhouse_Explode_2, Item_Birdhouse_Explode_3,
                                   Item_Birdhouse_Explode_4, Item_Birdhouse_Explode_5}));
}

/// Whatever happens to their targets, the goal ends up as the number of birds on the board.
TEST(BirdHouse, EveryBirdLandsOrIsTakenOffTheGoal) {
    for (const int frames : {1, 10, 25, 40}) {
        SCOPED_TRACE(frames);
        TestLevel level("g b y p/y p g b/- - y p/D1 - g b/c3 c3 c3 c3",
                        {.goals = {{BirdGoal, 0}, {BirdHouseGoal, 1}, {RedCubeGoal, 1}}, .endlessRefill = "gby"});
        Hit(level, 0, 1);
        EXPECT_EQ(Left(BirdGoal), 3);
        level.Step(frames);
        for (int x = 0; x < 4; ++x)
            for (const int y : {3, 4}) Hit(level, x, y);
        level.RunUntilSettled();
        EXPECT_EQ(Count(level.Picture(), 'd'), 3);
        EXPECT_EQ(Left(BirdGoal), 3);
    }
}

/// A cube arrives together with the bird. The bird replaces it if it is near, and otherwise flies after it; then the
/// cube breaks, and the bird comes back.
TEST(BirdHouse, ABirdMayReturnToItsOwnCell) {
    for (const float height : {1.2f, 4.f}) {
        SCOPED_TRACE(height);
        TestLevel level("- -/D1 -", {.goals = {{BirdGoal, 0}, {BirdHouseGoal, 1}, {RedCubeGoal, 1}}});
        Hit(level, 0, 0);
        Data::Level::ItemData crate, cube;
        crate.set_itemtype(ItemType::CrateItem);
        for (Cell* const cell : {&level.At(0, 0), &level.At(1, 0), &level.At(1, 1)})
            ItemBuilder::Instance().CreateItemInCell(*cell, crate);
        Cell& own = level.At(0, 1);
        const auto birds = level.Grid().Container->GetComponentsBelow<BirdHouseThrowSubItem>();
        const auto bird = std::ranges::find(birds, &own, &BirdHouseThrowSubItem::TargetCell);
        ASSERT_NE(bird, birds.end());
        const SceneObject& flying = *(*bird)->Object();
        const auto distance = [&] { return Distance(flying.LocalPosition(), own.FixedPosition); };
        ASSERT_TRUE(level.Engine().StepUntil([&] { return distance() > 1; }, 5));
        ASSERT_TRUE(level.Engine().StepUntil([&] { return distance() < 0.3f; }, 5));
        cube.set_itemtype(ItemType::CubeItem);
        cube.set_color(int(MatchType::Green));
        ItemBase* const arriving =
            ItemBuilder::Instance().CreateItemInCell(own, cube, own.FixedPosition + Vec2(0, height));
        level.Step(8);
        EXPECT_EQ(own.LogicalItem() == arriving, height > 2);
        if (height > 2) arriving->Remove();
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), "dc/cc");
        EXPECT_EQ(Left(BirdGoal), 1);  // the other two found no place
    }
}

// ---- gloves and walls ----

TEST(Glove, PunchesToTheEdgeInItsDirection) {
    struct Case {
        const char *before, *after;
    };
    const Case cases[] = {
        {"r r . . . ./c3 c3 . . . ./Vr>2 - c3 # G c3", "....../cc..../...#.."},
        {"r r . . . ./c3 c3 . . . ./c3 c3 Vr<2 - c3 .", "....../cc..../....c."},
        {"r r c3/c3 c3 -/. . Vr^2/. . c3", ".../cc./.../..c"},
        {"r r c3/c3 c3 -/. . Vrv2/. . c3", "..c/cc./.../..."},
        {"r r . ./c3 c3 . ./Vr>2 - cWb9 c3", "..../cc../..c."},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.before);
        TestLevel level(c.before, {.goals = {{GloveGoal, 2}}});
        level.Tap(0, level.Grid().Height - 1);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), c.after);
        EXPECT_EQ(Left(GloveGoal), 1);
    }
}

TEST(Collectors, FillInOrderWithGlovesBeforeWalls) {
    TestLevel level(
        "r r r c3 r r c3 r r/c3 c3 c3 c3 c3 c3 c3 c3 c3/- - . . . . . . ./Vr^2'2 Vr^3'1 . bWr2 gWr2 . . . .");
    const auto play = [&](int x) {
        level.Tap(x, 3);
        level.RunUntilSettled();
        return std::to_string(Count(level.Picture(), 'V')) + std::to_string(Count(level.Picture(ItemLayer::Ceil), 'W'));
    };
    EXPECT_EQ(play(0), "22");
    EXPECT_EQ(level.ItemAt(1, 0), nullptr);
    EXPECT_EQ(play(4), "02");
    EXPECT_FALSE(level.ItemAt(3, 0)->Object()->IsActive());
    EXPECT_EQ(play(7), "00");
    EXPECT_TRUE(level.ItemAt(3, 0)->Object()->IsActive());
}

// ---- whole levels ----

TEST(Obstacles, AreAwaitedAfterTheLastMove) {
    for (const auto& [goal, cells] :
         {std::pair("glove", "Vr>2 -"), {"wall", ".Wr2 .Wr2"}, {"soap", "s c"}, {"log", "L>2 -"}, {"stone", "S1 S"}}) {
        SCOPED_TRACE(goal);
        HeadlessLevel level(ReadLevel(std::string("moves 1\nrefill .\ngoals ") + goal + "\n| r r " + cells + " |"), 1);
        level.Tap({0, 0});
        level.RunUntilRest();
        EXPECT_EQ(level.HowItEnded(), HeadlessLevel::End::Won);
    }
}

TEST(Obstacles, JamIsAwaitedAfterTheLastMove) {
    HeadlessLevel level(ReadLevel("moves 2\nrefill .\ngoals jar\n| r r j g g |"), 1);
    for (const int x : {0, 4}) {
        level.Tap({x, 0});
        level.RunUntilRest();
    }
    EXPECT_EQ(level.HowItEnded(), HeadlessLevel::End::Won);
}

TEST(SimplePlayer, GoesAfterEveryKindOfGoal) {
    struct Case {
        const char *goals, *upper, *lower;
    };
    const Case cases[] = {
        {"bird", "d *", "* *"},
        {"bird-house, bird 1", "- -", "D -"},
        {"can", "- -", "t -"},
        {"popsicle", "- -", "Errby -"},
        {"giant-gnome", "- -", "N -"},
        {"log", "- *", "L^2 *"},
        {"stone", "S S", "S *"},
        {"billboard", "w w", "w w"},
        {"glove", "* *", "Vb>12 -"},
        {"wall", "* *", "*Wy15 *Wy15"},
        {"popcorn 6", "* *", "e *"},
        {"balloon 4", "* *", "n *"},
        {"ice", "i i", "i i"},
        {"chain", "*x *", "*x *"},
        {"ivy-basket, ivy 1", "* *v", "h *"},
        {"soap, bubble 1", "* *U", "s *"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.goals);
        const std::string plain = "| * * * * * * |\n";
        const std::string board = plain + plain + "| * * " + c.upper + " * * |\n| * * " + c.lower + " * * |\n" + plain;
        const auto data = ReadLevel(std::string("moves 40\ncolours r b y\ngoals ") + c.goals + "\n" + board);
        for (auto& goal : *data->mutable_goaldata())
            if (goal.goaltype() == BirdGoal && data->goaldata_size() > 1) goal.set_amount(0);
        HeadlessLevel level(data, 1);
        SimplePlayer player(1);
        for (int turn = 0; turn < 200 && level.RunUntilRest(30, 1 / 20.f) && !level.IsOver(); ++turn) {
            if (const auto move = player.ChooseMove(level.Grid()))
                level.Tap(*move);
            else
                level.Frame();
        }
        EXPECT_EQ(level.HowItEnded(), HeadlessLevel::End::Won);
    }
}

}  // namespace
