#pragma once

#include "app/scopes/ServiceScope.h"
#include "device/SalesData.h"

class DialogBase;
class ShopInnerView;
enum class BillingResult;

/// What the player lacks coins for when the shop opens. Reported by name.
NAMED_ENUM(ShopTrigger,
    Shop,
    RefillPrelevel,
    RefillLevelRetry,
    RefillLifePanel,
    RocketPurchase,
    BombPurchase,
    PlanePurchase,
    HammerPurchase,
    WreckingBallPurchase,
    DicePurchase,
    EGO,
    CoinParty,
    TeamCreate,
    LightningDuelJoin,
);

/// A pack of boosters that is sold for coins.
struct BoosterOffer {
    InventoryType type;
    int cost;
};

/// Opens the shop, shows how a purchase ended, and then finishes what the player came for.
class ShopService : public ApplicationScoped<ShopService> {
public:
    static constexpr int WaitingAnimationSortingOffset = 1000;

    /// After a purchase the shop itself buys what it was opened for; `onClose` hears whether the player has that now.
    virtual void TriggerShopDialog(ShopTrigger trigger, std::function<void(bool)> onClose);
    /// Also makes `trigger` the current one.
    ShopInnerView& CreateShopInnerView(ShopTrigger trigger, SceneObject* parent, bool isAnimated);

    ShopTrigger CurrentShopTrigger() const { return _shopTrigger; }
    void SetShopTrigger(ShopTrigger trigger) { _shopTrigger = trigger; }
    bool IsTriggerSuccessful() const { return _isTriggerSuccessful; }
    /// Whether a purchase that is granted now will be shown with items that fly to their counters.
    bool ShouldPlayClaimAnimation() const;
    /// Returns nullopt if the trigger is not about a booster.
    static std::optional<BoosterOffer> BoosterOfferOf(ShopTrigger trigger);

    /// Runs a purchase for the current trigger, from the tap to the result dialog.
    void Buy(const std::string& productId);
    void ShowWaitingAnimation(bool show);
    /// Only shows the result: the billing service has already granted the items of a successful purchase.
    void OnPurchaseCompleted(BillingResult result, const ClaimList& items, bool isAnimated);

    /// Tells the player about an interrupted purchase that has now been granted, in the open shop, or as soon as
    /// the home scene is free.
    void AnnounceOldPurchase(ClaimList items);
    /// Starts the announcements that came up in another scene.
    void OnMainSceneInitialize();

private:
    void CompletePurchase(const ClaimList& items, bool isAnimated);
    bool TryBuyTriggerReason(const ClaimList& items) const;
    Routine ShowOldPurchases();
    Routine ShowOldPurchaseInShop();

    ShopTrigger _shopTrigger = ShopTrigger::Shop;
    bool _isTriggerSuccessful = false;
    Ref<DialogBase> _currentShopDialog;
    std::vector<ClaimList> _oldPurchases;  // granted, but not announced yet
    std::shared_ptr<Task> _oldPurchasesTask;
};
