#include "analytics/SentEvents.h"
#include "app/dialog/DialogService.h"
#include "backend/OnlineGame.h"
#include "data/inbox/InboxService.h"
#include "data/rewards/DailyBonusService.h"
#include "engine/render/Material.h"
#include "home/MainSceneUI.h"
#include "home/Scratching.h"
#include "home/daily_bonus/DailyBonusDialog.h"
#include "home/daily_bonus/DailyBonusEntry.h"
#include "home/daily_bonus/ScratchMask.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/prompts/GameQuitDialog.h"
#include "protocol/core/dailyBonusInfoMessage.pb.h"

class DailyBonus : public OnlineGame {
protected:
    static bool IsOffered() { return DailyBonusService::Instance().IsDailyBonusAvailable(); }
    static std::string ShownCoins() {
        return MainSceneUI::Instance().Panels->TopPanel->CoinPanel->CoinAmountText->GetText();
    }

    void OpenCards() {
        Tap("DailyBonus/Content/Button");
        WaitForDialog<DailyBonusDialog>();
        engine->StepSeconds(0.6f);
    }
    static Vec2 CardWith(RewardType type) {
        for (const Ref<DailyBonusEntry>& entry : Shown<DailyBonusDialog>()->DailyBonusEntries)
            if (const Vec3 place = entry->Object()->Position(); entry->Reward()->RewardType == type)
                return {place.x, place.y};
        ADD_FAILURE() << "no such card";
        return {};
    }
};

TEST_F(DailyBonus, OnlyTheFirstCardIsGrantedAndOnlyOnceADay) {
    OpenOnline(17);
    Inventory().SetCoins(0);
    OpenCards();
    Scratch(*engine, CardWith(RewardType::Coin), 1);
    EXPECT_EQ(Inventory().Coins(), 300);
    OpenDialog<GameQuitDialog>();  // locks the cards until it closes
    engine->StepSeconds(1);
    DialogService::Instance().CloseCurrentDialog();
    engine->StepSeconds(1);
    Scratch(*engine, CardWith(RewardType::Life));
    engine->StepSeconds(4);
    ASSERT_TRUE(Shown<DailyBonusDialog>()) << "one stroke does not uncover a card";
    EXPECT_EQ(ShownCoins(), "0");
    EXPECT_EQ(InboxDao::Instance().GetCount(), 0);

    Scratch(*engine, CardWith(RewardType::Coin));
    ASSERT_TRUE(engine->StepUntil([] { return !TopDialog(); }, 6));
    engine->StepSeconds(0.5f);
    EXPECT_EQ(ShownCoins(), "300");
    ExpectFreeLocks();
    ExpectNoErrors();

    for (const auto [away, isOffered] : {std::pair{3600, false}, {24 * 3600, true}}) {
        Restart(away);
        WaitForBackend();
        EXPECT_EQ(IsOffered(), isOffered);
    }
}

TEST_F(DailyBonus, AClaimWithoutNetworkIsGrantedAndReportedAfterARestart) {
    OpenOnline(17);
    OpenCards();
    server->Order(Fault{Fault::NoConnection}.Times(Fault::Always));
    Scratch(*engine, CardWith(RewardType::Life), 1);
    EXPECT_FALSE(IsOffered());
    server->ClearFaults();
    Restart(7200);
    WaitForBackend();

    EXPECT_EQ(InboxService::Instance().GetCount(), 5);
    EXPECT_EQ(SentSummaries("InventoryChanged"),
              std::vector<std::string>{"InventoryChanged 17 17 DailyBonusReward life 5"});
    EXPECT_FALSE(IsOffered());
    EXPECT_FALSE(DailyBonusService::Instance().IsDailyBonusWaitingForClaim());
    const auto reports = server->Received<Messages::DailyBonusInfoMessage>();
    ASSERT_FALSE(reports.empty());
    EXPECT_NEAR(reports.back().duration(), 7200, 10);
}

TEST_F(DailyBonus, IsNotOfferedBeforeLevel17OrWithoutTheServer) {
    OpenOnline(16);
    EXPECT_FALSE(IsOffered());
    Inventory().SetCurrentLevel(17);
    EXPECT_TRUE(IsOffered());
    server->Order(Fault{Fault::NoConnection}.Times(Fault::Always));
    Restart();
    EXPECT_FALSE(IsOffered());
}

TEST_F(DailyBonus, ACrowdedInboxGetsUnlimitedLivesInstead) {
    OpenOnline(17);
    for (const auto [added, isUnlimited] : {std::pair{10, false}, {1, true}}) {
        InboxService::Instance().AddInboxLife(added, InboxSourceType::Chest, "");
        for (const auto& reward : DailyBonusService::Instance().GetDailyBonusRewards())
            if (reward->RewardType == RewardType::Life) EXPECT_EQ(reward->IsUnlimited, isUnlimited);
    }
}

TEST_F(DailyBonus, ClosingInMidShowLeavesTheCounterRight) {
    OpenOnline(17);
    Inventory().SetCoins(0);
    OpenCards();
    Scratch(*engine, CardWith(RewardType::Coin));
    engine->StepSeconds(2.5f);
    DialogService::Instance().CloseAllDialogs({.animate = false});
    engine->StepSeconds(2);
    EXPECT_EQ(ShownCoins(), "300");
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST(ScratchMask, CountsEachPixelOnceAndNeverWrapsAroundTheEdge) {
    TestEngine engine;
    ScratchMask mask({2, 2});
    mask.EraseCircle({0.999f, 0}, 0.5f);
    EXPECT_EQ(mask.Texture()->Get(255, 128), 0);
    for (int y = 0; y < 256; ++y) ASSERT_EQ(mask.Texture()->Get(0, y), 255);

    for (int pass = 0; pass < 2; ++pass) {
        mask.EraseLine({-2, 0}, {2, 0}, 0.5f);
        EXPECT_NEAR(mask.ScratchedRatio(), 0.5f, 0.01f);
    }
}
