#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inventory/InventoryUserTypeHelper.h"
#include "data/inventory/LifeService.h"
#include "data/rewards/RewardGiver.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/ShopService.h"
#include "device/StoreGame.h"
#include "device/billing/BillingFacade.h"
#include "home/MainSceneUI.h"
#include "home/WaitingCharacterAnimationService.h"
#include "home/pages/Pages.h"
#include "home/pages/ShopPage.h"
#include "home/panels/BottomPanelButton.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/shop/PurchaseCompletedDialog.h"
#include "home/shop/ShopDialog.h"
#include "home/shop/ShopEntries.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/BuyBoosterDialog.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "level/extra_moves/EgoDialog.h"
#include "level/extra_moves/EgoService.h"
#include "protocol/core/syncInventoryMessage.pb.h"

class Shop : public StoreGame {
protected:
    using State = PurchaseCompletedDialog::State;

    /// Taps the offer and waits for the result dialog, which stays open.
    void Buy(const std::string& product, State expected = State::Success) {
        Tap(product + "/BuyButton");
        const auto* const dialog = WaitForDialog<PurchaseCompletedDialog>();
        ASSERT_TRUE(dialog);
        EXPECT_EQ(dialog->LastState(), expected);
        EXPECT_FALSE(WaitingCharacterAnimationService::Instance().IsPlaying());
    }
    static std::string ShownCoins() {
        return MainSceneUI::Instance().Panels->TopPanel->CoinPanel->CoinAmountText->GetText();
    }
};

TEST_F(Shop, OffersOnlyWhatGetsThePlayerWhatTheyCameFor) {
    struct Case {
        ShopTrigger trigger;
        int coins;
        bool hasPaid;
        size_t packs;
        int lastBundle;
    };
    const Case cases[] = {{ShopTrigger::Shop, 0, false, 6, 1},
                          {ShopTrigger::Shop, 0, true, 6, 2},
                          {ShopTrigger::BombPurchase, 199, true, 5, 2},
                          {ShopTrigger::BombPurchase, 200, true, 6, 2},
                          {ShopTrigger::WreckingBallPurchase, 1799, true, 5, 7},
                          {ShopTrigger::WreckingBallPurchase, 1800, true, 5, 2},
                          {ShopTrigger::WreckingBallPurchase, 0, false, 5, 1}};
    OpenHome(30);
    for (const Case& row : cases) {
        SCOPED_TRACE(&row - cases);
        Inventory().SetCoins(row.coins);
        InventoryUserTypeHelper::Instance().SetUserTypePaid(row.hasPaid);
        EXPECT_EQ(SalesData::GetAvailableCoinPackages(row.trigger).size(), row.packs);
        EXPECT_EQ(SalesData::GetAvailableBundlePackages(row.trigger).back()->Order, row.lastBundle);
    }
}

TEST_F(Shop, ItsPageShowsTheStoresPricesAsSoonAsTheyArrive) {
    OpenHome(30);
    const SceneObject& page = *MainSceneUI::Instance().Pages->ShopPage->Object();
    const std::vector<CoinEntry*> packs = page.GetComponentsBelow<CoinEntry>(Inactive::Include);
    ASSERT_FALSE(packs.empty());
    BillingProduct product;
    product.Identifier = packs.front()->BundleId;
    product.Price = "64.99";
    product.Currency = "TRY";
    BillingFacade::Instance().OnQueryInventoryResult.Raise(true, {product});
    EXPECT_NE(packs.front()->PriceText->GetText().find("64.99"), std::string::npos);
}

TEST_F(Shop, APurchaseOnThePageFliesHomeWhateverTheShopWasLastOpenedFor) {
    OpenOnline(30);
    Inventory().SetCoins(100);
    const int planes = Inventory().GetItemAmount(InventoryType::Plane),
              dice = Inventory().GetItemAmount(InventoryType::Dice);
    ShopService::Instance().TriggerShopDialog(ShopTrigger::PlanePurchase, {});
    Tap("TopBar/CloseButton");
    engine->StepSeconds(1);

    Tap(*MainSceneUI::Instance().Panels->TopPanel->CoinPanel->ShopButton);
    engine->StepSeconds(1);
    WaitForBackend();
    server->Requests().clear();
    Buy("starpack0");
    const auto sent = server->Received<Messages::SyncInventoryMessage>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].inventory().coins(), 5100);
    const SceneObject* const backdrop = ScopeManager::ApplicationScope()->ScopeObject()->Find("ModalBackdrop");
    EXPECT_GT(backdrop->GetComponent<SpriteRenderer>()->Alpha(), 0.55f);  // no flash after the waiting animation
    EXPECT_EQ(Inventory().Coins(), 5100);
    EXPECT_EQ(ShownCoins(), "100");

    Tap("ContinueButton");
    engine->StepSeconds(7);
    EXPECT_TRUE(MainSceneUI::Instance().Pages->IsEpisodePageActive());
    EXPECT_EQ(ShownCoins(), "5100");
    EXPECT_EQ(Inventory().GetItemAmount(InventoryType::Plane), planes);
    EXPECT_EQ(Inventory().GetItemAmount(InventoryType::Dice), dice + 1);
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(Shop, ASecondPurchaseWaitsUntilTheFirstOnesCoinsHaveLanded) {
    OpenOnline(30);
    Inventory().SetCoins(0);
    const auto turnToShop = [this] {
        Tap(*MainSceneUI::Instance().Panels->BottomPanel->GetButton(Pages::ShopPageIndex));
        engine->StepSeconds(1);
    };
    turnToShop();
    Buy("starpack0");
    Tap("ContinueButton");
    engine->StepSeconds(0.3f);  // the pages are still turning
    turnToShop();
    EXPECT_EQ(MainSceneUI::Instance().Pages->CurrentPageIndex, Pages::EpisodePageIndex);
    engine->StepSeconds(7);
    turnToShop();
    Buy("awardwinnerspack0");
    Tap("ContinueButton");
    engine->StepSeconds(9);
    EXPECT_EQ(ShownCoins(), "70000");
    ExpectFreeLocks();
}

TEST_F(Shop, TheInterruptedPurchaseOfExtraMovesGoesOn) {
    OpenLevel(30);
    WaitForBackend();
    Inventory().SetCoins(0);
    UserPropertiesDao::Instance().SetKey("user_used_free_ego", "1");
    RunOutOfMoves();
    WaitForDialog<EgoDialog>();
    const int price = EgoService::Instance().CurrentEgoData().Price;
    Tap("BuyButton");
    ASSERT_TRUE(WaitForDialog<ShopDialog>());

    Settings::Override("local_store", "cancel");
    Buy("specialoffer0", State::Canceled);
    Tap("ContinueButton");
    Settings::Override("local_store", "pay");
    Buy("specialoffer0");
    Tap("ContinueButton");
    engine->StepSeconds(4);
    EXPECT_EQ(TopDialog(), nullptr);
    EXPECT_EQ(Inventory().Coins(), 2000 - price);
    EXPECT_TRUE(PlayMove());
    ExpectNoErrors();
}

TEST_F(Shop, TheInterruptedPurchaseOfLivesGoesOn) {
    struct Case {
        const char* product;
        int coinsLeft, lives;
        int unlimitedSeconds = 0;  // that an earlier purchase brings while the shop is open
    };
    // Coins pay for a refill, of which the level takes one life. The bundle holds unlimited lives.
    for (const auto [product, coinsLeft, lives, unlimitedSeconds] :
         {Case{"tinycoinpack0", 100, 4}, {"megastarpack0", 25000, 0}, {"tinycoinpack0", 1000, 0, 600}}) {
        SCOPED_TRACE(Format("{0}, {1}", product, unlimitedSeconds));
        OpenOnline(30);
        Inventory().SetCoins(0);
        while (LifeService::Instance().TryUseLife()) continue;
        Tap("PlayButton/Button");
        Tap("RefillButton");
        ASSERT_TRUE(WaitForDialog<ShopDialog>());
        if (unlimitedSeconds > 0) RewardGiver::GiveItems({{InventoryType::UnlimitedLife, unlimitedSeconds}}, {});
        ShopService::Instance().Buy(SalesData::ProductIdPrefix + std::string(product));  // as a tap on the offer does
        ASSERT_TRUE(WaitForDialog<PurchaseCompletedDialog>());
        Tap("ContinueButton");
        EXPECT_TRUE(WaitForLevel());
        EXPECT_EQ(Inventory().Coins(), coinsLeft);
        EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), lives);
        ExpectNoErrors();
    }
}

TEST_F(Shop, ClosedWhileTheStoreIsBusyItSpendsNoCoins) {
    OpenOnline(30);
    Inventory().SetCoins(0);
    OpenDialog<BuyBoosterDialog>(InventoryType::Hammer, [] {});
    Tap("BuyButton");
    Tap("smallcoinpack0/BuyButton");
    Shown<ShopDialog>()->Close();
    ASSERT_TRUE(WaitForDialog<PurchaseCompletedDialog>());
    Tap("ContinueButton");
    engine->StepSeconds(1);
    EXPECT_EQ(Inventory().Coins(), 5000);
}

TEST_F(Shop, BoostersAreBoughtWithTheNewCoinsUnlessTheBundleHoldsThem) {
    struct Case {
        const char* product;
        int coinsLeft, hammers;
    };
    OpenOnline(30);
    for (const auto [product, coinsLeft, hammers] : {Case{"smallcoinpack0", 3100, 3}, Case{"starpack0", 5000, 1}}) {
        SCOPED_TRACE(product);
        Inventory().SetCoins(0);
        Inventory().SetItemAmount(InventoryType::Hammer, 0);
        int successes = 0;
        OpenDialog<BuyBoosterDialog>(InventoryType::Hammer, [&] { ++successes; });
        Tap("BuyButton");
        Buy(product);
        Tap("ContinueButton");
        engine->StepSeconds(1);
        EXPECT_EQ(successes, 1);
        EXPECT_EQ(Inventory().Coins(), coinsLeft);
        EXPECT_EQ(Inventory().GetItemAmount(InventoryType::Hammer), hammers);
        EXPECT_EQ(TopDialog(), nullptr);
    }
}

TEST_F(Shop, ABundleBoughtForWantOfARocketAlsoFillsTheButtonsOfTheLevel) {
    OpenLevel(30);
    WaitForBackend();
    Inventory().SetCoins(0);
    for (const InventoryType type : {InventoryType::Rocket, InventoryType::Dice}) Inventory().SetItemAmount(type, 0);
    ShopService::Instance().TriggerShopDialog(ShopTrigger::RocketPurchase, {});
    Buy("specialoffer0");
    Tap("ContinueButton");
    EXPECT_EQ(GamePlaySceneUI::Instance().BottomPanelController->DiceText->GetText(), "1");
}

TEST_F(Shop, WithoutAConnectionNothingIsBoughtAndTheShopStaysOpen) {
    OpenOnline(30);
    Settings::Override("backend", "");
    std::vector<bool> answers;
    ShopService::Instance().TriggerShopDialog(ShopTrigger::HammerPurchase,
                                              [&](bool isBought) { answers.push_back(isBought); });
    Buy("starpack0", State::NoConnection);
    Tap("ContinueButton");
    Tap("TopBar/CloseButton");
    engine->StepSeconds(2);
    EXPECT_EQ(answers, std::vector{false});
    EXPECT_EQ(Unconsumed(), 0u);
}

TEST_F(Shop, ADragFromABuyButtonScrollsThePageAndBuysNothing) {
    OpenOnline(30);
    MainSceneUI::Instance().ChangePage(Pages::ShopPageIndex, false);
    engine->Step(2);
    const SceneObject& button =
        *MainSceneUI::Instance().Object()->GetComponentBelow<BundleEntry>()->BuyButton->Object();
    const Vec2 start = button.Position().XY();
    for (int i = 0; i <= 10; ++i) {
        engine->Touch(start + Vec2(0, 0.2f * float(i)), i == 0   ? TouchPhase::Began
                                                        : i < 10 ? TouchPhase::Moved
                                                                 : TouchPhase::Ended);
        engine->Step();
    }
    EXPECT_GT(button.Position().y, start.y + 1);
    EXPECT_FALSE(WaitingCharacterAnimationService::Instance().IsPlaying());
}

TEST_F(Shop, LeavingTheSceneAtAnyMomentKeepsThePurchaseAndFreesTheLocks) {
    OpenOnline(30);
    Inventory().SetCoins(0);
    int coins = 0;
    for (const float secondsAfterContinue : {-1.0f, 0.2f, 2.0f, 4.2f}) {
        SCOPED_TRACE(secondsAfterContinue);
        MainSceneUI::Instance().ChangePage(Pages::ShopPageIndex, false);
        engine->Step(2);
        ShopService::Instance().Buy(SalesData::BundlePackages[2].ProductId);
        ASSERT_TRUE(WaitForDialog<PurchaseCompletedDialog>());
        if (secondsAfterContinue > 0) {
            Tap("ContinueButton");
            engine->StepSeconds(secondsAfterContinue);
        }
        SceneManager::Instance().OpenMainScene();
        engine->StepSeconds(4);
        EXPECT_EQ(ShownCoins(), std::to_string(coins += 25000));
        ExpectFreeLocks();
    }
    ExpectNoErrors();
}

TEST_F(Shop, TheTitleOfAResultIsBentLessWhenItIsSad) {
    OpenHome(30);
    for (const auto [state, rise] : {std::pair{State::Success, 0.1f}, {State::Failed, 0.05f}}) {
        Text& title = *OpenDialog<PurchaseCompletedDialog>(state)->TitleText;
        engine->Step(2);
        const auto heightOf = [&](size_t letter) { return title.Characters()[letter].vertices[0].y; };
        const float bent = heightOf(3);
        title.ResetCharacters();
        EXPECT_NEAR(bent - heightOf(3), rise, 0.01f) << title.GetText();
    }
}
