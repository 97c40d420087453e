/*
 * Checks that rewards are stored and reported as a whole or not at all, and that the chosen ones
 * suit the player's level and the room in the inbox. Giving goes through RewardGiver, which also
 * runs the caller's mark, so that a reward and the note that it was claimed stand or fall
 * together. Choosing goes through RewardDataUtils; where chance plays a part, the tests draw 40
 * times and compare what came up.
 */
#include "data/rewards/RewardGiver.h"

#include "analytics/SentEvents.h"
#include "analytics/payloads/JsonInventory.h"
#include "app/ReadLog.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/stores/UserPropertiesDao.h"
#include "engine/util/Json.h"
#include "game/WholeGame.h"

using enum RewardType;

namespace {
int Owned(InventoryType type) { return InventoryService::Instance().GetItemAmount(type); }
// The mark lies in the player's own properties, so the tests can see whether it was stored along
// with the rewards.
void MarkClaimed() { UserPropertiesDao::Instance().SetKey("claimed", "1"); }
bool IsClaimed() { return UserPropertiesDao::Instance().HasKey("claimed"); }
void FillInbox(int lives) { InboxService::Instance().AddInboxLife(lives, InboxSourceType::TeamHelp, ""); }

/// "2:15m 1:300" is 15 minutes of lives and 300 coins.
std::string Summary(const RewardList& rewards) {
    std::string text;
    for (const auto& reward : rewards)
        text += Format("{0}{1}:{2}{3}", text.empty() ? "" : " ", reward->RewardType, reward->Amount,
                       reward->IsUnlimited ? "m" : "");
    return text;
}
}  // namespace

using Giving = WholeGame;

TEST_F(Giving, AChestIsStoredAndReportedBeforeAnythingIsShown) {
    OpenHome(30);
    const int coins = Owned(InventoryType::Coin), hammers = Owned(InventoryType::Hammer);
    const auto chest =
        MakeRewardContainer(Chest, {MakeReward(Coin, 300), MakeReward(MovieShoot, 1), MakeReward(Life, 2),
                                    MakeUnlimitedReward(Life, 15), MakeReward(Hammer, 2)});
    ASSERT_TRUE(RewardGiver::Give({chest}, {.reason = "Box", .markClaimed = MarkClaimed}));
    const std::vector<std::string> events = SentSummaries("InventoryChanged");
    // Five rewards make four events. The one at index 1 already belongs to the two lives, which
    // stand third in the chest.
    ASSERT_EQ(events.size(), 4u);
    EXPECT_TRUE(events[1].ends_with("Box inbox_life 2")) << events[1];
    // 15 minutes are reported as 900 seconds.
    EXPECT_TRUE(events[2].ends_with(" 900")) << events[2];
    // The two lives are stored and reported but still delayed for the screen. The delay does not
    // outlast the restart, after which the inbox counts both.
    EXPECT_EQ(JsonInventory(true).inbox_lives, 2);
    EXPECT_EQ(InboxService::Instance().GetCount(), 0) << "the screen waits for the hearts";

    Restart();
    EXPECT_TRUE(IsClaimed());
    EXPECT_EQ(Owned(InventoryType::Coin), coins + 300);
    EXPECT_EQ(Owned(InventoryType::Hammer), hammers + 2);
    EXPECT_EQ(InboxService::Instance().GetCount(), 2);
    // The clock runs on during the restart, hence the tolerance of 10 seconds.
    EXPECT_NEAR(LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds(), 900, 10);
}

TEST_F(Giving, AFailureHalfwayStoresNeitherRewardsNorTheMark) {
    OpenHome(30);
    const int coins = Owned(InventoryType::Coin);
    const auto failOnDice = [](InventoryType type, int amount) {
        // Dice comes last, so the failure strikes when coins, unlimited time and lives have had
        // their turn. All of them must be undone.
        return type == InventoryType::Dice ? throw std::runtime_error("failed") : amount;
    };
    EXPECT_ANY_THROW(RewardGiver::Give(
        {MakeReward(Coin, 300), MakeUnlimitedReward(Life, 15), MakeReward(Life, 2), MakeReward(Dice, 1)},
        {.markClaimed = MarkClaimed, .limitAmount = failOnDice}));
    EXPECT_FALSE(IsClaimed());
    EXPECT_EQ(Owned(InventoryType::Coin), coins);
    EXPECT_EQ(InboxService::Instance().GetCount(), 0);
    EXPECT_NE(LifeService::Instance().State(), LifeState::Unlimited);
}

TEST_F(Giving, AnUnknownRewardGivesNothingAndLogsOneError) {
    OpenHome(30);
    const int coins = Owned(InventoryType::Coin);
    // The coins come first and are valid, yet they must not be given either. A reward that cannot
    // be given is answered with false, not with an exception.
    EXPECT_FALSE(
        RewardGiver::Give({MakeReward(Coin, 300), MakeReward(RewardType(99), 1)}, {.markClaimed = MarkClaimed}));
    EXPECT_FALSE(RewardGiver::GiveItems({{InventoryType::Coin, 300}, {InventoryType::Level, 5}}, {}));
    EXPECT_FALSE(IsClaimed());
    EXPECT_EQ(Owned(InventoryType::Coin), coins);
    EXPECT_EQ(ReadLog("Error |").size(), 2u);
}

using RewardChoice = WholeGame;

TEST_F(RewardChoice, AChestHoldsOnlyKnownBoostersAndLivesThatFit) {
    struct Case {
        int level, inbox;
        std::set<RewardType> first, second;
    };
    // Lives are offered with 10 in the inbox and no longer with 11. Level 7 has coins only, level
    // 8 adds Rocket and Bomb, level 14 has Hammer, and level 15 adds Dice.
    const Case cases[] = {{7, 10, {Life}, {Coin}},         {7, 11, {Coin}, {Coin}},
                          {8, 10, {Life}, {Rocket, Bomb}}, {8, 11, {Rocket, Bomb}, {Rocket, Bomb}},
                          {14, 0, {Life}, {Hammer}},       {15, 11, {Rocket, Bomb}, {Hammer, Dice}}};
    OpenHome();
    for (const Case& c : cases) {
        SCOPED_TRACE(Format("level {0}, inbox {1}", c.level, c.inbox));
        InventoryService::Instance().SetCurrentLevel(c.level);
        // Empties the inbox first, so that it holds exactly the lives of this case and not those
        // of earlier ones too.
        for (const auto& life : InboxService::Instance().GetAllInboxEntity()) InboxDao::Instance().DeleteEntity(life);
        FillInbox(c.inbox);
        std::set<RewardType> first, second;
        // The sets are compared exactly, so each possible type has to turn up at least once. Of
        // two equally likely types, 40 draws would miss one about once in 550 billion runs.
        for (int i = 0; i < 40; ++i) {
            const RewardList chest = RewardDataUtils::GetNextRewardData(Chest);
            ASSERT_EQ(chest.size(), 3u);
            first.insert(chest[0]->RewardType);
            second.insert(chest[1]->RewardType);
            // Coins may fill both places, as they do at level 7 with a full inbox; other types
            // must not repeat.
            EXPECT_TRUE(chest[0]->RewardType == Coin || chest[0]->RewardType != chest[1]->RewardType);
            EXPECT_TRUE(chest[2]->RewardType == Coin && chest[2]->Amount >= 200 && chest[2]->Amount <= 500);
        }
        EXPECT_EQ(first, c.first);
        EXPECT_EQ(second, c.second);
    }
}

TEST_F(RewardChoice, OptionsNeverOverflowTheInboxNorRepeat) {
    OpenHome(30);
    FillInbox(12);
    using Utils = RewardDataUtils;
    // The inbox takes lives up to 15, and 12 + 5 is too many. The first option turns into 15
    // unlimited minutes, and the second, which would repeat it, into 300 coins.
    EXPECT_EQ(Summary(Utils::GetNextSelectableRewardData({MakeReward(Life, 5), MakeReward(Life, 5)})), "2:15m 1:300");
    // 12 + 3 = 15 just fits and stays as it is; 12 + 4 = 16 does not and becomes unlimited time.
    EXPECT_EQ(Summary(Utils::GetNextSelectableRewardData({MakeReward(Life, 3), MakeReward(Life, 4)})), "2:3 2:15m");
    for (int i = 0; i < 40; ++i) {
        const RewardList options = Utils::GetMarathonSelectableRewards();
        EXPECT_NE(options.at(0)->RewardType, options.at(1)->RewardType);
        EXPECT_NE(Utils::GetRandomBooster(1, {Rocket})->RewardType, Rocket);
    }
}

// Needs no open game, so it does without the fixture.
TEST(RankRewards, EndWithTheLastRewardedRank) {
    using Utils = RewardDataUtils;
    EXPECT_EQ(Summary(Utils::GetDuckRaceRewards(2, 1)), "2:15m");
    EXPECT_EQ(Summary(Utils::GetDuckRaceRewards(1, 3)), "7:1 8:1 9:1 4:1");
    EXPECT_EQ(Summary(Utils::GetChampionsLeagueRewards(3)), "1:2000");
    EXPECT_EQ(Summary(Utils::GetTrophyTournamentRewards(10)), "9:1 7:1");
    // Ranks past the last rewarded one, such as 3 after 2 and 11 after 10, and rank 0 give an
    // empty list.
    for (const RewardList& none : {Utils::GetDuckRaceRewards(3, 1), Utils::GetDuckRaceRewards(0, 0),
                                   Utils::GetChampionsLeagueRewards(0), Utils::GetTrophyTournamentRewards(11)})
        EXPECT_EQ(Summary(none), "");
}
