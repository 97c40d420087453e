/*
 * Takes a purchase from the tap to its consequences. Buy starts it, OnPurchaseCompleted shows the
 * outcome, and closing a success dialog leads to CompletePurchase, which tries to obtain what the
 * shop was opened for and then closes the shop. _shopTrigger steers that last step and is read
 * only then, so it must still be the right one when the result dialog closes. Old purchases wait
 * in _oldPurchases, which two routines empty: one watches from an open shop and takes the newest,
 * the other waits for a quiet home scene and takes the oldest first.
 */
#include "device/ShopService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/platform/NetworkUtils.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ButtonBase.h"
#include "board/boosters/PrelevelBoosterService.h"
#include "device/BillingAPIService.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/WaitingCharacterAnimationService.h"
#include "home/pages/Pages.h"
#include "home/pages/ShopPage.h"
#include "home/shop/PurchaseClaim.h"
#include "home/shop/PurchaseClaimAnimation.h"
#include "home/shop/PurchaseCompletedDialog.h"
#include "home/shop/ShopDialog.h"
#include "home/shop/ShopInnerView.h"
#include "home/shop/ShopPurchaseClaimAnimationFlowTask.h"
#include "home/teams/SocialService.h"
#include "level/dialogs/BuyBoosterDialog.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "level/extra_moves/EgoService.h"
#include "parties/coin/CoinPartyService.h"

using ResultState = PurchaseCompletedDialog::State;

void ShopService::TriggerShopDialog(ShopTrigger trigger, std::function<void(bool)> onClose) {
    _isTriggerSuccessful = false;
    _currentShopDialog = OpenDialog<ShopDialog>(trigger, std::move(onClose));
    _currentShopDialog->StartRoutine(ShowOldPurchaseInShop(), {.whileInactive = true});
}

ShopInnerView& ShopService::CreateShopInnerView(ShopTrigger trigger, SceneObject* parent, bool isAnimated) {
    // Set before the view exists, so code that runs during Initialize already reads the new
    // trigger.
    _shopTrigger = trigger;
    auto& view = CreateFromTemplate<ShopInnerView>("UI/ShopDialog/ShopInnerView", parent);
    view.Initialize(trigger, isAnimated);
    return view;
}

bool ShopService::ShouldPlayClaimAnimation() const { return _shopTrigger == ShopTrigger::Shop && MainSceneUI::Find(); }

std::optional<BoosterOffer> ShopService::BoosterOfferOf(ShopTrigger trigger) {
    using enum InventoryType;
    // WreckingBallPurchase stands for the AnvilAndGlove item. A trigger without a booster gets
    // nullopt, on which the callers go on to their own switch.
    switch (trigger) {
        case ShopTrigger::RocketPurchase: return {{Rocket, BuyBoosterDialog::RocketCost}};
        case ShopTrigger::BombPurchase: return {{Bomb, BuyBoosterDialog::BombCost}};
        case ShopTrigger::PlanePurchase: return {{Plane, BuyBoosterDialog::PlaneCost}};
        case ShopTrigger::HammerPurchase: return {{Hammer, BuyBoosterDialog::HammerCost}};
        case ShopTrigger::WreckingBallPurchase: return {{AnvilAndGlove, BuyBoosterDialog::AnvilAndGloveCost}};
        case ShopTrigger::DicePurchase: return {{Dice, BuyBoosterDialog::DiceCost}};
        default: return std::nullopt;
    }
}

// ---- a purchase ----

void ShopService::Buy(const std::string& productId) {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::PurchaseButton;
    if (!NetworkUtils::IsThereConnection()) {
        OpenDialog<PurchaseCompletedDialog>(ResultState::NoConnection);
        return;
    }
    // Shown before the store is called, because OnPurchaseCompleted hides it. In the reverse order
    // an immediate answer would leave it playing.
    ShowWaitingAnimation(true);
    // The claim list is worked out now and kept in the callback, so the answer needs no second
    // lookup. The callback's isHeldBack is passed on as isAnimated.
    BillingAPIService::Instance().StartPurchase(
        productId, EnumName(_shopTrigger),
        [this, items = SalesData::GetClaimList(productId)](BillingResult result, const std::string&, bool isHeldBack) {
            OnPurchaseCompleted(result, items, isHeldBack);
        });
}

void ShopService::ShowWaitingAnimation(bool show) {
    WaitingCharacterAnimationService* const waiting = WaitingCharacterAnimationService::Find();
    if (!waiting || waiting->IsPlaying() == show) return;
    waiting->Show(show, ModalBackdropService::Instance().GetSortingOrder() + WaitingAnimationSortingOffset);
}

// None does not get this far, since OnPurchaseCompleted returns before it asks. A result that is
// not listed counts as failed.
static ResultState StateOf(BillingResult result) {
    switch (result) {
        case BillingResult::Success: return ResultState::Success;
        case BillingResult::Canceled: return ResultState::Canceled;
        case BillingResult::TechnicalProblem:  // after the payment
        case BillingResult::PurchasePending: return ResultState::Unconfirmed;
        default: return ResultState::Failed;
    }
}

void ShopService::OnPurchaseCompleted(BillingResult result, const ClaimList& items, bool isAnimated) {
    DialogService& dialogs = DialogService::Instance();
    const WaitingCharacterAnimationService* const waiting = WaitingCharacterAnimationService::Find();
    // Must be read before the next line stops the animation, or it would come out false. If a
    // dialog is active, the backdrop is left as it is.
    const bool isDimmed = waiting && waiting->IsPlaying() && !dialogs.IsAnyActiveDialog();
    ShowWaitingAnimation(false);
    if (result == BillingResult::None) return;  // nobody knows yet whether the player has paid
    // The backdrop starts as dark as the waiting animation was. The screen would flash if it started from clear.
    if (isDimmed)
        ModalBackdropService::Instance().ShowInstant(
            ModalBackdropService::Dusk.WithAlpha(WaitingCharacterAnimationService::DimAlpha));
    PurchaseCompletedDialog& dialog = *dialogs.CreateDialog<PurchaseCompletedDialog>();
    // The list is copied into the callback, since the caller's reference may be gone when the
    // player closes the dialog. After any result but Success nothing more happens, and the shop
    // stays as it was.
    dialog.Initialize(StateOf(result), [this, result, items, isAnimated] {
        if (result == BillingResult::Success) CompletePurchase(items, isAnimated);
    });
    dialogs.SetDialogsActive(false, &dialog);
    dialog.Show();
}

void ShopService::CompletePurchase(const ClaimList& items, bool isAnimated) {
    if (SceneManager::Instance().SceneChangeInProgress()) return;  // the dialog was closed with its scene
    MainSceneUI* const home = MainSceneUI::Find();
    if (home) {
        UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::PurchaseButton;
        home->ChangePage(Pages::EpisodePageIndex, true);
    }
    float wait = 0;
    if (isAnimated && home) {
        wait = PurchaseClaimAnimation::GetAnimationWaitTime(items, PurchaseClaimAnimation::InitialDelay);
        std::make_shared<ShopPurchaseClaimAnimationFlowTask>(items)->Register();
    }
    // A player who closed the shop while the store was busy no longer wants what it was opened for.
    DialogBase* const shop = std::exchange(_currentShopDialog, {}).Get();
    // If the shop is gone and the trigger is not Shop, the && stops before TryBuyTriggerReason, so
    // no coins are spent. The flag is set before CloseDialog, so code that runs on closing can
    // already read it.
    _isTriggerSuccessful = (shop || _shopTrigger == ShopTrigger::Shop) && TryBuyTriggerReason(items);
    if (shop) {
        const bool returnsToLevel = _shopTrigger == ShopTrigger::EGO && _isTriggerSuccessful;
        DialogService::Instance().CloseDialog(
            *shop, {.animate = false, .changeUserFlowState = !returnsToLevel, .modalDuration = 0, .modalDelay = wait});
    }
    // The offers depend on the player's coins and on whether the player has paid, and both can
    // have changed by now. The page is therefore rebuilt last.
    if (MainSceneUI* const ui = MainSceneUI::Find()) ui->Pages->ShopPage->CreateShopInnerView();
}

static bool DoesContainItemType(const ClaimList& items, const std::vector<InventoryType>& types) {
    return std::ranges::any_of(items,
                               [&](const auto& item) { return std::ranges::count(types, item.InventoryType) > 0; });
}

static std::vector<InventoryType> TypesThatSatisfy(InventoryType booster) {
    if (InventoryTypeUtil::GetItemType(booster) != 0)
        return PrelevelBoosterService::Instance().GetInventoryTypesToCheckForShop(booster);
    return {booster, InventoryTypeUtil::GetVariant(booster, true)};
}

// Looks at what the purchase brought before it spends coins, as those items are granted already.
// For a life refill, Mega Star Pack contains UnlimitedLife, so the result is true at no cost. Star
// Pack does not, so a refill is paid with coins unless lives are no longer needed. Shop has
// nothing to buy and gives true.
bool ShopService::TryBuyTriggerReason(const ClaimList& items) const {
    if (const std::optional<BoosterOffer> offer = BoosterOfferOf(_shopTrigger))
        return DoesContainItemType(items, TypesThatSatisfy(offer->type)) ||
               BuyBoosterDialog::TryPurchaseBooster(offer->type, offer->cost, BuyBoosterDialog::DefaultBoosterAmount);
    switch (_shopTrigger) {
        case ShopTrigger::RefillPrelevel:
        case ShopTrigger::RefillLevelRetry:
        case ShopTrigger::RefillLifePanel:
            return DoesContainItemType(items, {InventoryType::Life, InventoryType::UnlimitedLife}) ||
                   !OutOfLivesDialog::AreLivesNeeded() ||
                   OutOfLivesDialog::TryPurchaseRefill(InventoryChangedData::GetRefillTriggerReason(_shopTrigger));
        case ShopTrigger::EGO: return EgoService::Instance().TryBuyEgo();
        case ShopTrigger::CoinParty: return CoinPartyService::Instance().TryBuyCoinParty();
        case ShopTrigger::TeamCreate: return SocialService::Instance().TrySpendCoinsForCreateTeam();
        case ShopTrigger::LightningDuelJoin: return LightningDuelEventService::Instance().TrySpendCoinsForEventJoin();
        default: return true;
    }
}

// ---- interrupted purchases ----

void ShopService::AnnounceOldPurchase(ClaimList items) {
    // Stored first, because OnMainSceneInitialize returns at once on an empty list. In another
    // scene the entry waits there until the home scene starts.
    _oldPurchases.push_back(std::move(items));
    if (MainSceneUI::Find()) OnMainSceneInitialize();
}

/// Players who still look at the offers would otherwise pay for the same thing again.
Routine ShopService::ShowOldPurchaseInShop() {
    const size_t known = _oldPurchases.size();  // what they brought may be spent already
    // Waits for an entry that arrives after the shop opened. With 1 known at the start, it takes a
    // list of 2 to go on, and then only once the shop is the current dialog and the waiting
    // animation has stopped.
    while (_oldPurchases.size() <= known || DialogService::Instance().CurrentDialog() != _currentShopDialog.Get() ||
           WaitingCharacterAnimationService::Instance().IsPlaying())
        co_await NextFrame();
    // New entries are added at the back, so this is the one that ended the wait. Older ones are
    // left for ShowOldPurchases.
    const ClaimList items = _oldPurchases.back();
    _oldPurchases.pop_back();
    OpenDialog<PurchaseCompletedDialog>(ResultState::Retry, [this, items] { CompletePurchase(items, false); });
}

void ShopService::OnMainSceneInitialize() {
    // A running task loops until the list is empty, so it picks up new entries by itself. A second
    // one would compete with it for them.
    if (_oldPurchases.empty() || (_oldPurchasesTask && _oldPurchasesTask->IsRunning())) return;
    _oldPurchasesTask = ScopeManager::MainSceneScope()->CreateTask(ShowOldPurchases());
}

Routine ShopService::ShowOldPurchases() {
    MainSceneStateService& state = MainSceneStateService::Instance();
    DialogService& dialogs = DialogService::Instance();
    while (!_oldPurchases.empty()) {
        // Lets at least one frame pass before the first test, then tests again each frame until
        // nothing is in the way.
        do co_await NextFrame();
        while (state.LogicLock.IsLocked() || state.ArePagesLocked() || dialogs.IsAnyActiveDialog() ||
               ButtonBase::DefaultCheckInputIsLocked() ||  // by a film, which stays until the player closes it
               WaitingCharacterAnimationService::Instance().IsPlaying());

        if (_oldPurchases.empty()) co_return;  // the shop has shown the last one
        const ClaimList items = _oldPurchases.front();
        // Removed before the waits below, so that no other routine can announce it a second time.
        _oldPurchases.erase(_oldPurchases.begin());
        // Held for one entry only, through its dialog and claim animation. If it outlived the loop
        // body, the wait above would find the lock taken by this very routine and never end.
        const LockHold logic = state.LogicLock.Hold();
        const Ref<DialogBase> dialog = OpenDialog<PurchaseCompletedDialog>(ResultState::Retry);
        while (dialog) co_await NextFrame();

        MainSceneUI& home = MainSceneUI::Instance();
        if (home.Pages->CurrentPageIndex != Pages::EpisodePageIndex) home.ChangePage(Pages::EpisodePageIndex, true);
        home.Pages->ShopPage->CreateShopInnerView();
        co_await PurchaseClaim::PlayClaimAnimation(items);
    }
}
