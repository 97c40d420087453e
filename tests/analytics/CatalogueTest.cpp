/*
 * Pins down the content of events sent to the game's own analytics, to attribution and to the
 * hosted service. The first group calls the senders and compares whole texts, so the names, values
 * and order of the fields are fixed. The attribution tests move the clock and check that
 * milestones go out once. The rest covers the purchase history, calls made before the hosted
 * client is ready, and a purchase during a level.
 */
#include "analytics/LevelStatistics.h"
#include "analytics/PurchaseExcessHandler.h"
#include "analytics/SentEvents.h"
#include "analytics/SocialAnalyticsService.h"
#include "analytics/TessarAnalytics.h"
#include "analytics/hosted/AppsflyerHelper.h"
#include "analytics/hosted/FirebaseService.h"
#include "app/ReadLog.h"
#include "data/PlayerData.h"
#include "data/inventory/InventoryService.h"
#include "data/purchases/PurchaseHistoryDao.h"
#include "data/rewards/RewardData.h"
#include "device/BillingProduct.h"
#include "events/team_quest/TeamQuestTypes.h"
#include "game/WholeGame.h"
#include "protocol/core/teamData.pb.h"

using Strings = std::vector<std::string>;

class Catalogue : public PlayerData {
protected:
    // The 40 in the expected texts comes from here wherever the test passes no level itself.
    Catalogue() { InventoryService::Instance().SetCurrentLevel(40); }

    /// The last event's summary, followed by the keys after the sixteen common ones, without inventories.
    static std::string Last() {
        const SentEvent event = SentEvents().back();
        Json own = Json::Object();
        // An event needs at least sixteen keys, since a subspan that starts past the end is
        // undefined. Objects with a "coin" key are taken for inventories and left out.
        for (const auto& [key, value] : std::span(event.data.Members()).subspan(16))
            if (!value.Has("coin")) own.Set(key, value);
        return event.summary + " " + own.Dump();
    }
};

TEST_F(Catalogue, LiveEvents) {
    using namespace TessarAnalytics;
    const auto reward = [](RewardType type, int amount, bool isUnlimited = false) {
        return std::make_shared<RewardData>(
            RewardData{.RewardType = type, .Amount = amount, .IsUnlimited = isUnlimited});
    };
    SendDuckRaceEnterData(5, {7, 8}, "40", "45", 2, 1);
    EXPECT_EQ(Last(), R"(DuckRaceEnter 40 40 5 - - {"competitors":[7,8],"duck_race_start_level":"40",)"
                      R"("duck_race_end_level":"45","duck_race_try_id":2,"duck_race_difficulty":1})");

    // A chest is sent as the list of its contents. The amount of an unlimited life is multiplied
    // by 60, so 2 becomes 120, while the 15 stays as it is.
    const RewardData chest{.RewardType = RewardType::Chest,
                           .Rewards = {reward(RewardType::Life, 2, true), reward(RewardType::DoubleCube, 15)}};
    SendMarathonRewardClaimData(5, 3, &chest);
    EXPECT_EQ(Last(),
              R"(DarovaVodorurClaim 40 - 5 3 - {"rewards":[{"reward_type":"life_unlimited","reward_amount":120},)"
              R"({"reward_type":"double_cube","reward_amount":15}]})");
    // A single reward still becomes a list of one, and the extra word is appended to the type's
    // name.
    SendMarathonRewardClaimData(5, 3, reward(RewardType::AnvilGlove, 1).get(), "selectable");
    EXPECT_EQ(
        Last(),
        R"(DarovaVodorurClaim 40 - 5 3 - {"rewards":[{"reward_type":"wreckingball_selectable","reward_amount":1}]})");

    // The id is 4294967296, one more than 32 bits can hold, so a narrower field on the way would
    // show as 0.
    SendChampionsLeagueEnterData(5, 1LL << 32);
    EXPECT_EQ(Last(), R"(CLEnter 40 40 5 4294967296 - {"cl_max_level":0})");
    // One of the common keys, which Last() cuts off, so it is checked by its position.
    EXPECT_EQ(SentEvents().back().data.Members().at(10), Json::Member("level_mode", "Level"));
    SendChampionsLeagueRewardClaimData(5, 6, 2, 70, {reward(RewardType::CLTrophy, 1)});
    EXPECT_EQ(Last(), R"(CLRewardClaim 40 70 5 6 2 {"rewards":[{"reward_type":"cl_trophy","reward_amount":1}]})");

    // The duel started at level 35, which is passed in; its end level, 40, is the player's current
    // one.
    SendLightningDuelResultData(5, 0, 99, 35, 1, 2, 80, 81);
    EXPECT_EQ(Last(), R"(LightningDuelResult 40 40 5 0 80 {"competitor":99,"competitor_score":81,)"
                      R"("lightning_duel_start_level":35,"lightning_duel_start_round":1,"lightning_duel_end_level":40,)"
                      R"("lightning_duel_end_round":0,"lightning_duel_try_id":2})");

    SendTeamQuestQuestLeave(5, 6, 1, TeamQuestQuestType::BlueCube, 0, 300, 20, 50);
    EXPECT_EQ(Last(), R"(TeamQuestQuestLeave 40 0 5 6 1 {"quest_data":{"quest_type":"BlueCube","quest_index":1,)"
                      R"("quest_goal":300,"quest_collected":20,"quest_reward":50}})");
}

TEST_F(Catalogue, Purchases) {
    // Only the last part of the product's name is sent, which is why the summary has no prefix.
    const BillingProduct product{"EUR", "net.velmarco.mirethorn.tinycoinpack0", "1.99"};
    TessarAnalytics::PurchaseData(false, product, "t", "o", "EGO", BillingResult::PurchasePending,
                                  "Error Code=2 UserInfo={x}");
    const SentEvent failure = SentEvents().back();
    EXPECT_EQ(failure.summary, "PurchaseFail 40 40 tinycoinpack0 1.99 EUR");
    // The number behind the dash counts the extra moves bought in the level, none here.
    EXPECT_EQ(failure.data["trigger_reason"].Text(), "EGO-0");
    EXPECT_EQ(failure.data["status"].Text(), "pending");
    // The text loses "Error " at its front and "={x}" at its end.
    EXPECT_EQ(failure.data["error_code"].Text(), "Code=2 UserInfo");

    // An amount tops out at 65535, so 235 more hammers fit. Of the 500 asked for, the other 265
    // are reported as excess.
    InventoryService::Instance().SetItemAmount(InventoryType::Hammer, 65300, {.forced = true});
    PurchaseExcessHandler excess;
    EXPECT_EQ(excess.Check(InventoryType::Coin, 70000), 70000);
    // Nothing was cut from the coins, so this sends no event; the count of one below relies on it.
    excess.TrySendEvent();
    EXPECT_EQ(excess.Check(InventoryType::Hammer, 500), 235);
    excess.TrySendEvent();
    ASSERT_EQ(SentEvents("ExcessPurchase").size(), 1u);
    EXPECT_EQ(SentEvents().back().data["excess_inventory"]["hammer"].Integer(), 265);
}

TEST_F(Catalogue, Teams) {
    SocialAnalyticsService& social = SocialAnalyticsService::Instance();
    SocialAnalyticsService::TeamData team;
    team.mutable_teammetadata()->set_teamid(9);
    team.mutable_teammetadata()->set_count(12);
    // A location without a known country is sent as "UNK".
    team.mutable_teammetadata()->set_location(999);
    social.SendLeaveTeamData(team, TeamLeaveData::MethodLeave);
    // The size is the one after the player has left, 11 of 12. Without any member in the data, the
    // score and the leader are -1.
    EXPECT_EQ(Last(), R"(TeamLeave 40 11 9 Leave - {"country":"UNK","badge_id":0,"team_description":"",)"
                      R"("team_score":-1,"weekly_helps":0,"team_leader_id":-1})");

    team.mutable_teammetadata()->set_location(307);
    team.add_teammembers()->set_level(30);
    // A progress of -1 means none and must not be added: the score is the member's level, 30, and
    // not 29. The size in this event is 13, as the player is counted in.
    team.mutable_teammembers(0)->set_clprogress(-1);
    social.SendJoinTeamData(team, TeamJoinData::MethodJoin, TeamJoinData::ChannelSearch);
    social.SendLifeAskData();  // sends nothing, since the player has no team yet
    EXPECT_EQ(Last(), R"(TeamJoin 40 13 9 Join 1 {"country":"GBENG","badge_id":0,"team_description":"",)"
                      R"("team_score":30,"weekly_helps":0})");
}

using Attribution = PlayerData;

// Hours count from noon on the first day, in days of 24. Hours 24 to 47 are day 1 and 72 to 95 are
// day 3, so 23 and 96 send nothing. The three-day event also needs day 2: 50 hours supplies it in
// the second case, and the last case lacks it.
TEST_F(Attribution, RetentionNeedsALevelOnEachDay) {
    struct Case {
        std::vector<int> hours;
        Strings events;
    };
    const Case cases[] = {
        {{23, 96}, {}},
        {{30, 40, 50, 80, 90}, {"d1_retention", "d3_retention", "3day_retention"}},
        {{50, 80}, {"d3_retention"}},
        {{24, 72}, {"d1_retention", "d3_retention"}},
    };
    for (const auto& [hours, events] : cases) {
        // The cases share one player, so the stored days, the marks of sent events and the events
        // themselves are cleared before each.
        GeneralDao::Instance().SetRetention(0);
        for (const char* const key : {"af_d1_retention", "af_d3_retention", "af_3day_retention"})
            Preferences::Delete(key);
        Files::Delete(Files::PersistentFolder() + "/analytics");
        for (const int hour : hours) {
            SetNow(Noon + hour * 3600 + 1);
            AppsflyerHelper::SendRetentionEvents();
        }
        EXPECT_EQ(SentAttributionEvents(), events) << hours.front();
    }
}

// A plain launch or purchase is sent each time, its milestone once. Level 7 is no milestone, and
// the second win at level 5 adds nothing.
TEST_F(Attribution, MilestonesAreSentOncePerDevice) {
    SentEvents();  // starts the analytics client
    AppsflyerHelper::StartAppsFlyer();
    SetNow(Noon + 30 * 3600);
    AppsflyerHelper::StartAppsFlyer();
    for (const int level : {5, 7, 5}) AppsflyerHelper::SendLevelEndEvent(level);
    const BillingProduct product{"EUR", "coins", "1.99"};
    for (const int value : {2, 1}) {
        PurchaseHistoryDao::Instance().Record("coins", value, "EUR", "1.99", "0", false);
        AppsflyerHelper::SendPurchaseEvent(&product);
    }
    EXPECT_EQ(SentAttributionEvents(), (Strings{"first_launch", "launch", "launch", "launch_day_1", "level_5_completed",
                                                "purchase", "purchase_1", "purchase", "purchase_2"}));
    // Reads the file while the game still runs, because a mark held in memory would be lost in a
    // crash.
    const std::string saved = Files::Read(Files::PersistentFolder() + "/preferences.json").value_or("");
    EXPECT_NE(saved.find("af_purchase_2"), std::string::npos) << "a crash would send it again";
}

TEST_F(Attribution, ThePurchaseHistoryDropsItsTenOldestRowsWhenFull) {
    PurchaseHistoryDao& history = PurchaseHistoryDao::Instance();
    EXPECT_EQ(history.GetTotalBundleValue(), 0);
    // The first ten rows are worth 1000 each and the other 41 are worth 1. The 51st row finds 50
    // and drops the ten oldest, which leaves a sum of 41; one old row too many would add 1000.
    for (int i = 1; i <= 51; ++i) history.Record("coins", i <= 10 ? 1000 : 1, "EUR", "1", "0", false);
    EXPECT_EQ(history.GetTotalBundleValue(), 41);
}

using HostedAnalytics = PlayerData;

TEST_F(HostedAnalytics, DropsCallsUntilItIsReadyButRemembersTheUser) {
    const std::string errorFile = Files::PersistentFolder() + "/analytics/errors.jsonl";
    FirebaseService::Instance().Initialize();
    FirebaseService::LogEvent("early");
    LogManager::LogError(LogTag::Debug, "early");
    // The client becomes ready during these steps. The early event and the early error are lost,
    // but the login still goes out.
    engine.Step(3);
    FirebaseService::LogEvent("");
    FirebaseService::LogEvent("late");
    LogManager::LogError(LogTag::Debug, "late");
    EXPECT_EQ(SentHostedEvents(), (Strings{"login", "late"}));
    // The whole file is parsed as one value, which works because it holds a single line, the late
    // error.
    EXPECT_TRUE(Json::Parse(Files::Read(errorFile).value_or(""))["message"].Text().ends_with("late"));
    EXPECT_NE(FirebaseService::Instance().AppInstanceId, "");
}

TEST_F(WholeGame, TheFreeExtraMovesDoNotCountInAPurchasesTrigger) {
    OpenLevel(7);
    RunOutOfMoves();
    Tap("BuyButton");
    // One purchase of extra moves was made above, so the trigger ends in 1 and agrees with
    // EgoUsed.
    TessarAnalytics::PurchaseData(false, {"EUR", "net.velmarco.mirethorn.tinycoinpack0", "1.99"}, "t", "o", "EGO",
                                  BillingResult::PurchasePending, "");
    EXPECT_EQ(LevelStatistics::Instance().EgoUsed, 1);
    EXPECT_EQ(SentEvents().back().data["trigger_reason"].Text(), "EGO-1");
}
