/*
 * Takes the shop, its purchase results, the daily bonus and the inbox through their stages by real
 * taps, with a picture at each. The rows that complete a purchase or scratch a card start a
 * server, open home and then wait for the backend; the others run without one. Times between steps
 * are chosen so that a picture falls inside an animation, so changing one shifts what the next
 * Look() shows. What a row leaves open is closed by the fixture's TearDown.
 */
#include "app/dialog/DialogService.h"
#include "app/platform/Settings.h"
#include "app/ui/scroll/VerticalScrollableMaskArea.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryUserTypeHelper.h"
#include "data/inventory/LifeService.h"
#include "device/ShopService.h"
#include "home/MainSceneUI.h"
#include "home/Scratching.h"
#include "home/daily_bonus/DailyBonusDialog.h"
#include "home/daily_bonus/DailyBonusEntry.h"
#include "home/inbox/InboxDialog.h"
#include "home/inbox/InboxEntry.h"
#include "home/pages/Pages.h"
#include "home/pages/ShopPage.h"
#include "home/prompts/ConfirmDialog.h"
#include "home/shop/PurchaseCompletedDialog.h"
#include "home/shop/ShopInnerView.h"
#include "server/InProcessServer.h"
#include "tour/Tour.h"

TEST_F(Tour, Store_Page) {
    StartServer().Calendar().ListOnly({});
    OpenHome(30);
    WaitForBackend();
    // Set before the shop view is created, so that whatever the view reads while it is built
    // already sees a paying user.
    InventoryUserTypeHelper::Instance().SetUserTypePaid(true);
    const Pages& pages = *MainSceneUI::Instance().Pages;
    pages.ShopPage->CreateShopInnerView();
    MainSceneUI::Instance().ChangePage(Pages::ShopPageIndex, true);
    engine->StepSeconds(1);
    Look("top");
    // The inner view exists only because CreateShopInnerView() ran above; this chain dereferences
    // it without a check.
    auto& list = *pages.ShopPage->Object()->GetComponentBelow<ShopInnerView>()->VerticalScrollableArea;
    list.ScrollContentToBottom();
    Look("end");
    list.ScrollContentToTop();
    Tap("awardwinnerspack0/BuyButton");
    engine->StepSeconds(0.6f);
    Look("waiting");
    WaitForDialog<PurchaseCompletedDialog>();
    engine->StepSeconds(0.5f);
    Look("success");
    Tap("ContinueButton");
    engine->StepSeconds(3.7f);
    Look("items");
    // Lets the item animations run on before TearDown, which adds another 1.5 seconds and then
    // expects free locks.
    engine->StepSeconds(4);
}

TEST_F(Tour, Store_Dialog) {
    OpenLevel(30);
    // No server is started in this row, so the purchase tapped below ends in the no-connection
    // picture.
    ShopService::Instance().TriggerShopDialog(ShopTrigger::DicePurchase, {});
    engine->StepSeconds(1);
    Look("first");
    Tap("MoreOffersButton");
    engine->StepSeconds(1.5f);
    Look("all");
    Tap("starpack0/BuyButton");
    engine->StepSeconds(0.5f);
    Look("no-connection");
}

TEST_F(Tour, Store_OtherResults) {
    OpenHome(30);
    using enum PurchaseCompletedDialog::State;
    // The list's element type is deduced from the one element that names std::pair, so keep that
    // when reordering. Each pass closes its dialog by ContinueButton before the next one opens.
    for (const auto [state, name] :
         {std::pair{Canceled, "canceled"}, {Failed, "failed"}, {Unconfirmed, "unconfirmed"}, {Retry, "old"}}) {
        OpenDialog<PurchaseCompletedDialog>(state);
        engine->StepSeconds(0.5f);
        Look(name);
        Tap("ContinueButton");
    }
}

TEST_F(Tour, Store_Confirm) {
    OpenHome(30);
    // Without a Look() in the row, TearDown takes its single picture.
    OpenDialog<ConfirmDialog>([] {});
}

TEST_F(Tour, Store_DailyBonus) {
    StartServer().Calendar().ListOnly({});
    OpenHome(30);
    WaitForBackend();
    Look("display");
    Tap("DailyBonus/Content/Button");
    const Ref<DailyBonusEntry> card = WaitForDialog<DailyBonusDialog>()->DailyBonusEntries[4];
    engine->StepSeconds(1.2f);
    Look("cards");
    // Read after the 1.2 seconds above and used for both scratches, so the card must be at rest by
    // now.
    const Vec3 place = card->Object()->Position();
    Scratch(*engine, {place.x, place.y}, 1);
    engine->StepSeconds(0.1f);
    Look("scratching");
    Scratch(*engine, {place.x, place.y});
    engine->StepSeconds(1.2f);
    Look("revealed");
    engine->StepSeconds(0.9f);
    Look("reward");
    // Nothing is tapped to close the dialog; the row runs on until none is open.
    engine->StepUntil([] { return !TopDialog(); });
}

TEST_F(Tour, Store_Inbox) {
    OpenHome(30);
    InboxService& inbox = InboxService::Instance();
    inbox.AddInboxLife(2, InboxSourceType::Chest, "");
    inbox.AddInboxLife(1, InboxSourceType::TeamHelp, "Maximiliane <size=9>");
    inbox.AddInboxLife(4, InboxSourceType::DailyBonus, "");
    // Spends a life to make room for one from the inbox: the first tap below is pictured as
    // taking, the second as full.
    LifeService::Instance().TryUseLife();
    const InboxDialog& dialog = *OpenDialog<InboxDialog>(InboxDialog::ShownFromType::LifePanel);
    engine->StepSeconds(1);
    Tap(*dialog.Object()->GetComponentBelow<InboxEntry>()->GetButton);
    engine->StepSeconds(0.3f);
    Look("taking");
    // Looked up again, since the first tap may have removed or replaced the entry found before.
    Tap(*dialog.Object()->GetComponentBelow<InboxEntry>()->GetButton);
    engine->StepSeconds(0.6f);
    Look("full");
}

TEST_F(Tour, Store_InboxEmpty) {
    OpenHome(30);
    OpenDialog<InboxDialog>(InboxDialog::ShownFromType::LifePanel);
}
