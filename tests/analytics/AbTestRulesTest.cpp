/*
 * Drives the rules of the experiments directly, without a server: which conditions a player meets,
 * how cube ratios shift after repeated tries, which league levels are shown and what a coin
 * variant gives. Tables pair inputs with expected results. The services are reached through
 * Instance() and keep their state between calls, so the order of steps within a test matters.
 */
#include "analytics/ab_tests/AbTestResult.h"
#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "analytics/ab_tests/variants/CubeRatioAbTestService.h"
#include "analytics/ab_tests/variants/LeagueSegments.h"
#include "board/Level.h"
#include "board/TestLevel.h"
#include "board/goals/GoalType.h"
#include "data/PlayerData.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/RewardData.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "items/ItemGroup.h"
#include "items/ItemGroupManager.h"
#include "level/LevelMoveSegmentationService.h"
#include "protocol/level/LevelData.pb.h"

// Process means that the player fits now, Save that a later level or star count may still fit, and
// Discard that the test is dropped. At level 30, "=31" is saved because the level can still rise,
// while "=29" is discarded because it has passed.
TEST(AbTestConditions, HaveThreeOutcomes) {
    using enum ConditionResult;
    const TestEngine engine;
    const AbTestPlayer player{.platform = "android", .version = {1, 34, 0}, .level = 30, .stars = 5};
    // Some rows pin down the parsing. Blanks inside a number are dropped, so " 3 0" is 30, but the
    // blank in "ios, android" spoils the match. Keys are case-sensitive and platforms are not.
    // Version 1.34 ranks below 1.34.0, so ">1.34" holds for this player. In the last row the
    // Discard from the level outweighs the earlier Save and comes before the unreadable version is
    // looked at.
    const std::pair<std::vector<AbTestCondition>, ConditionResult> cases[] = {
        {{}, Process},
        {{{"level", "<31"}}, Process},
        {{{"level", "<30"}}, Discard},
        {{{"level", "=31"}}, Save},
        {{{"level", " 3 0"}}, Process},
        {{{"level", "=29"}}, Discard},
        {{{"level", ">31"}}, Save},
        {{{"level", ">30"}}, Save},
        {{{"level", "> 29"}}, Process},
        {{{"level", "<=30"}}, Discard},
        {{{"star", "6"}}, Save},
        {{{"version", ">1.34"}}, Process},
        {{{"version", "1.34.0"}}, Process},
        {{{"version", ">1.34.0"}}, Discard},
        {{{"platform", "Android,IOS"}}, Process},
        {{{"platform", "ios, android"}}, Discard},
        {{{"Level", "30"}}, Discard},
        {{{"star", "6"}, {"level", "30"}}, Save},
        {{{"star", "6"}, {"level", "29"}, {"version", "x"}}, Discard},
    };
    for (const auto& [conditions, expected] : cases) {
        const AbTestResult test{.conditions = conditions};
        EXPECT_EQ(test.GetResultStatus(player), expected) << conditions.front().condition_value;
    }
    // A number that is blank throws instead of giving one of the three outcomes.
    EXPECT_THROW((AbTestCondition{"level", " "}.IsConditionMet(player)), std::invalid_argument);
}

// The most frequent colour is raised to a share of the total, and the others split the rest in
// their old proportion. With {40, 40, 20} after 5 tries the goal colour wins the tie and gets 50;
// the other 50 is split 40 to 20, giving 33.3 and 16.7. A colour that already has more than the
// share, such as 60 against 50, is left alone.
TEST(CubeRatioTest, RaisesTheMostFrequentColourAfterEnoughTries) {
    struct Case {
        int tries;
        std::vector<float> before, after;  // yellow, red, blue...; red is the goal
    };
    const Case cases[] = {
        {2, {40, 30, 30}, {40, 30, 30}}, {3, {40, 30, 30}, {50, 25, 25}}, {5, {40, 40, 20}, {100.f / 3, 50, 50.f / 3}},
        {5, {60, 20, 20}, {60, 20, 20}}, {6, {40, 30, 30}, {80, 10, 10}}, {6, {40}, {40}},
        {6, {4, 3, 2, 1}, {4, 3, 2, 1}},  // the rules have no share for four colours
        {9, {40, 30, 30}, {40, 30, 30}},  // nor any for this limit
    };
    TestLevel level("rg", {.goals = {{GoalType::RedCubeGoal, 5}}});
    CubeRatioAbTestService& test = CubeRatioAbTestService::Instance();
    // After the group's name come pairs of lines: a number of tries, then the shares, where the
    // n-th share is for n colours. Three colours thus get 0.5 from 3 tries and 0.8 from 6. The
    // limit of 9 is followed by an empty line, which ends the rules.
    test.Initialize("test1\n3\n1,0.6,0.5\n6\n1,0.9,0.8\n9\n\nignored");
    int levelNo = 100;
    for (const auto& [tries, before, after] : cases) {
        // A fresh level number for each case keeps the tries of earlier cases out of its count.
        SCOPED_TRACE(++levelNo);
        for (int i = 0; i < tries; ++i) LevelMoveSegmentationService::Instance().IncrementTryCount(levelNo);
        ItemGroupManager groups;
        ItemGroup& group = groups.RegisterItemGroup(1, std::make_unique<ItemGroup>());
        Data::Level::ItemData cube;
        cube.set_itemtype(1);
        for (const float ratio : before) {
            // The colour starts at 0, so the first ratio belongs to colour 1 and the second to
            // colour 2.
            cube.set_color(cube.color() + 1);
            group.AddItemRatio(cube, ratio);
        }
        test.TryChangeItemGroupsRatio(levelNo, groups);
        for (size_t i = 0; i < after.size(); ++i) EXPECT_NEAR(group.ItemRatioList.at(i).ratio(), after[i], 0.001);
        // Integer division rounds down to the limit in force: 2 tries give 0, 5 give 3 and 9 give
        // 9.
        EXPECT_EQ(test.ActiveThreshold(), tries / 3 * 3);
    }
}

TEST(LeagueSegments, DependOnTheGroupAndTheLeaguesState) {
    using enum ChampionsLeagueServiceState;
    using Shown = std::pair<int, int>;
    // Group 0 is the default. Its progress counts from level 1001 on, and up to 1000 it is shown
    // as -1.
    const LeagueSegments control{.currentLevel = 450};
    EXPECT_EQ(control.ShownProgress(1000, 7), Shown(1000, -1));
    EXPECT_EQ(control.ShownProgress(1001, 7), Shown(1001, 7));
    EXPECT_EQ(control.IncludedLastLevel(), 1000);
    EXPECT_EQ(control.LeaderboardSegmentLevel(), -1);
    EXPECT_EQ(LeagueSegments{.eventStartLevel = 1200}.JoinLevel(), 1201);

    // Group 1 works in segments of 200 levels that start at 201, 401 and 601. While the player
    // waits to join at level 450, level 430 is shown as the segment's start, 401, and a level from
    // an earlier segment has no progress.
    LeagueSegments one{.group = 1, .currentLevel = 450, .lastEnterLevel = 201, .state = WaitingForJoin};
    EXPECT_EQ(one.ShownProgress(430, 7), Shown(401, 7));
    EXPECT_EQ(one.ShownProgress(300, 7), Shown(300, -1));
    EXPECT_EQ(one.LeaderboardSegmentLevel(), 400);
    // During a league the segment is the one that was entered, even though the player has moved on
    // to level 450.
    one.state = Playing;
    EXPECT_EQ(one.SegmentStartLevel(), 201);
    // With no league to join, the next segment counts, so level 450 gives 601.
    one.state = NotAvailable;
    EXPECT_EQ(one.SegmentStartLevel(), 601);
    one.currentLevel = 900;
    EXPECT_EQ(one.LeaderboardSegmentLevel(), -1);

    LeagueSegments two{.group = 2, .currentLevel = 450, .lastEnterLevel = 201};
    EXPECT_EQ(two.ShownProgress(300, 7), Shown(300, 7));
    EXPECT_EQ(two.IncludedLastLevel(), 600);
    // Level 401 is the first of a new segment. For a player who entered at 201 the range ends
    // right there; one who entered at 401 has the range up to 600.
    two.currentLevel = 401;
    EXPECT_EQ(two.IncludedLastLevel(), 401);
    two.lastEnterLevel = 401;
    EXPECT_EQ(two.IncludedLastLevel(), 600);
}

using CoinEconomies = PlayerData;

TEST_F(CoinEconomies, AreDrawnForNewPlayersOnly) {
    // Both sides of each border: draws up to 32 give group 1, 33 to 65 give group 2, and 66 falls
    // to group 0.
    for (const auto [draw, group] : {std::pair(32, 1), {33, 2}, {65, 2}, {66, 0}})
        EXPECT_EQ(CoinAbTestService::GroupOfDraw(draw), group);
    CoinAbTestService& coins = CoinAbTestService::Instance();
    // The refusal at level 2 is checked first, while the player has no group yet that could hide
    // it.
    InventoryService::Instance().SetCurrentLevel(2);
    coins.TrySetupCoinAbTest();
    EXPECT_EQ(coins.VariantIndex(), -1);
    InventoryService::Instance().SetCurrentLevel(1);
    coins.TrySetupCoinAbTest();
    EXPECT_TRUE(coins.IsInCoinAb());
}

TEST_F(CoinEconomies, FillGiftBoxesAndMarathonSteps) {
    const CoinAbTestRewardControllerVariantTwo economy;
    // Ten inbox lives are the most at which a box still holds 5 of its first reward. The eleventh,
    // added below, turns that reward into an unlimited one.
    InboxService::Instance().AddInboxLife(10, InboxSourceType::Chest, "");
    // Repeated because the other two rewards are drawn, and a single box could differ by luck.
    for (int i = 0; i < 50; ++i) {
        const auto box = economy.GetNextGiftBoxRewardData();
        EXPECT_EQ(box.at(0)->Amount, 5);
        EXPECT_NE(box.at(1)->RewardType, box.at(2)->RewardType);
    }
    InboxService::Instance().AddInboxLife(1, InboxSourceType::Chest, "");
    EXPECT_TRUE(economy.GetNextGiftBoxRewardData().at(0)->IsUnlimited);

    // Starts from 500 of the given type, which the call changes in place. Coins at step 13 become
    // 2 bombs, while step 12 and other types keep their reward.
    const auto atStep = [&](int step, RewardType type) {
        RewardData reward{.RewardType = type, .Amount = 500};
        economy.GetMarathonModifiedRewards(step, reward);
        return std::pair(reward.RewardType, reward.Amount);
    };
    EXPECT_EQ(atStep(13, RewardType::Coin), std::pair(RewardType::Bomb, 2));
    EXPECT_EQ(atStep(12, RewardType::Coin), std::pair(RewardType::Coin, 500));
    EXPECT_EQ(atStep(13, RewardType::Life), std::pair(RewardType::Life, 500));
    EXPECT_EQ(economy.GetLabyrinthPartyStepRewardsDataForTutorial(), R"({"step_rewards": [25,50,75]})");
}
