#include <regex>

#include "app/camera/CameraService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inventory/InventoryService.h"
#include "engine/text/Text.h"
#include "game/WholeGame.h"
#include "home/MainSceneUI.h"
#include "home/RewardShows.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/LifePanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/claim/ClaimStage.h"
#include "home/rewards/contents/BaseChestReward.h"
#include "home/rewards/views/RewardBadge.h"

using enum RewardType;

class Rewards : public WholeGame {
protected:
    static TopPanel& Bar() { return *MainSceneUI::Instance().Panels->TopPanel; }
    static int ShownCoins() { return std::stoi(Bar().CoinPanel->CoinAmountText->GetText()); }
    static int Owned(InventoryType type) { return InventoryService::Instance().GetItemAmount(type); }
    static std::shared_ptr<RewardData> FullChest() { return MakeRewardContainer(Chest, SixRewards()); }

    static void ExpectShownEqualsOwned() {
        EXPECT_EQ(ShownCoins(), Owned(InventoryType::Coin));
        const LifePanel& lives = *Bar().LifePanel;
        EXPECT_EQ(lives.InboxAmountParent->IsActive() ? std::stoi(lives.InboxAmountText->GetText()) : 0,
                  InboxDao::Instance().GetCount());
        EXPECT_EQ(LifeService::Instance().VisualState(), LifeService::Instance().State());
        if (LifeService::Instance().State() != LifeState::Unlimited) return;
        const std::string& shownTime = LifeService::Instance().VisualUnlimitedTimeText();
        EXPECT_EQ(std::regex_replace(shownTime, std::regex("<[^>]*>"), ""),
                  LifeService::Instance().UnlimitedTimeText());
    }

    /// Taps the middle of the screen all the time, as an impatient player does.
    bool TapUntilClosed() {
        for (int taps = 0; taps < 300 && TopDialog(); ++taps) engine->Tap({0, -1});
        return !TopDialog();
    }
};

TEST_F(Rewards, EveryViewLandsOnceAndTheCountersCatchUp) {
    struct Case {
        std::shared_ptr<RewardData> reward;
        const char* view = "";
    };
    const Case cases[] = {
        {FullChest(), "UI/RankedChestReward/RankedRewardChest1stRank"},
        {FullChest(), "UI/RankedChestReward/DuckRace/DuckRaceClaimRewardChest2ndRank"},
        {FullChest()},
        {MakeRewardContainer(Chest, {MakeReward(MovieShoot, 1), MakeReward(Coin, 5)})},
        {MakeRewardContainer(Chest, {})},
        {MakeRewardContainer(GiftBox, {MakeReward(Life, 5), MakeReward(Coin, 100), MakeReward(Dice, 2)})},
        {MakeRewardContainer(Chest, {MakeReward(Plane, 1)}), "UI/TrophyTournament/TrophyDefaultReward"},
        {MakeReward(Coin, 333)},
        {MakeReward(CoinBasket, 25)},
        {MakeReward(Life, 3)},  // only one of them still fits in the inbox
        {MakeUnlimitedReward(Life, 15)},
        {MakeUnlimitedReward(Bomb, 15)},
        {MakeReward(DoubleCube, 10)},
    };
    OpenHome(30);
    for (const auto& [reward, view] : cases) {
        SCOPED_TRACE(Format("type {0} {1}", reward->RewardType, view));
        const int coinsBefore = ShownCoins(), inboxBefore = InboxService::Instance().GetCount();
        int completions = 0;
        GiveAndShow(reward, view, {.onComplete = [&] { ++completions; }});
        engine->StepSeconds(0.5f);
        EXPECT_EQ(ShownCoins(), coinsBefore);
        EXPECT_EQ(InboxService::Instance().GetCount(), inboxBefore);

        ASSERT_TRUE(TapUntilClosed());
        EXPECT_EQ(completions, 1);
        ExpectShownEqualsOwned();
        ExpectFreeLocks();
    }
    ExpectNoErrors();
}

TEST_F(Rewards, AChestIgnoresTapsUntilItsContentsRestInTheirPlaces) {
    OpenHome(30);
    ClaimDialog* const dialog =
        GiveAndShow(MakeRewardContainer(Chest, {MakeReward(Rocket, 1), MakeReward(Life, 1), MakeReward(Coin, 70)}));
    ASSERT_TRUE(engine->StepUntil([&] { return dialog->Stage->TapEnabled(); }));
    for (int taps = 0; taps < 7; ++taps) engine->Tap({0, -1});
    engine->StepSeconds(3);

    ASSERT_EQ(TopDialog(), dialog);
    const auto items = dialog->Object()->GetComponentsBelow<BaseChestReward>();
    ASSERT_EQ(items.size(), 3u);
    const CameraService& camera = CameraService::Instance();
    EXPECT_NEAR(items[0]->Object()->Position().x, -0.3f * camera.ScreenWidth, 0.01f);
    EXPECT_NEAR(items[1]->Object()->Position().y, 0.25f * camera.ScreenHeight + 0.35f, 0.01f);
}

TEST_F(Rewards, AShowThatIsCutShortLosesNothingAndHoldsNothingBack) {
    OpenHome(30);
    const int coinsAtStart = Owned(InventoryType::Coin);
    int chests = 0;
    for (const bool leavesScene : {false, true})
        for (const int taps : {0, 10, 19, 25}) {  // while it rises, opens, sends the hearts, and sends the coins
            SCOPED_TRACE(Format("leaves {0} after {1} taps", leavesScene, taps));
            GiveAndShow(FullChest());
            ++chests;
            for (int i = 0; i < taps; ++i) engine->Tap({0, -1});
            ASSERT_TRUE(TopDialog());
            if (leavesScene) {
                SceneManager::Instance().OpenMainScene();
                engine->Step(2);
                ASSERT_TRUE(WaitForHome());
            } else {
                DialogService::Instance().CloseAllDialogs();
            }
            engine->StepSeconds(1);
            EXPECT_EQ(Owned(InventoryType::Coin), coinsAtStart + 1000 * chests);
            ExpectShownEqualsOwned();
            ExpectFreeLocks();
        }
    ExpectNoErrors();
}

TEST_F(Rewards, OfTwoCardsTappedInOneFrameOnlyTheFirstIsGiven) {
    OpenHome(30);
    for (const auto& chosen : {MakeReward(Coin, 300), MakeReward(Life, 5), MakeUnlimitedReward(Plane, 15)}) {
        const InventoryType type = RewardTypeExtensions::ToInventoryId(chosen->RewardType, chosen->IsUnlimited);
        const int before = Owned(type) + InboxDao::Instance().GetCount(), dice = Owned(InventoryType::Dice);
        OfferChoice({chosen, MakeReward(Dice, 1)});
        engine->StepSeconds(1.5f);
        const Ref<RewardSelectable> choice =
            ScopeManager::MainSceneScope()->ScopeObject()->GetComponentBelow<RewardSelectable>();
        choice->LeftCard->TapToClaimButton->Invoke({});
        choice->RightCard->TapToClaimButton->Invoke({});

        EXPECT_GT(Owned(type) + InboxDao::Instance().GetCount(), before);
        ASSERT_TRUE(engine->StepUntil([&] { return !choice; }, 4));
        EXPECT_EQ(Owned(InventoryType::Dice), dice);
        ExpectShownEqualsOwned();
        ExpectFreeLocks();
    }
}

TEST_F(Rewards, BadgesShowCountsMinutesAndHours) {
    const std::pair<std::shared_ptr<RewardData>, const char*> cases[] = {{MakeReward(Rocket, 1), ""},
                                                                         {MakeReward(Rocket, 2), "x2"},
                                                                         {MakeReward(Coin, 250), "250"},
                                                                         {MakeReward(Life, 5), "x5"},
                                                                         {MakeUnlimitedReward(Life, 15), "15m"},
                                                                         {MakeUnlimitedReward(Dice, 60), "60m"},
                                                                         {MakeUnlimitedReward(Dice, 61), "1h"},
                                                                         {MakeUnlimitedReward(Life, 120), "2h"}};
    OpenHome();
    for (const auto& [reward, text] : cases) {
        BaseChestReward* const item = Instantiate(RewardBase::GetChestRewardTemplate(reward->RewardType));
        item->InitializeWith(*reward);
        EXPECT_EQ(item->IsBadgeActive() ? item->RewardBadge->AmountText->GetText() : "", text);
    }
}
