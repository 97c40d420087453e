#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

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

/// Sells coins for money.
class ShopService : public ApplicationScoped<ShopService> {
public:
    /// After a purchase the shop itself buys what it was opened for; `onClose` hears whether the player has that now.
    virtual void TriggerShopDialog(ShopTrigger trigger, std::function<void(bool)> onClose) {
        NOT_BUILT_YET("coin shop");
        onClose(false);
    }
};
