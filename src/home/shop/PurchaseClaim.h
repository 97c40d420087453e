#pragma once

#include "device/SalesData.h"
#include "engine/core/Routine.h"

class PurchaseClaimAnimation;

/// Grants the items of a purchase, and creates the animation that shows them.
class PurchaseClaim {
public:
    /// Amounts are cut to the inventory's limits. With `isAnimated`, the top bar holds the coins and lives back until
    /// the animation delivers them. `markClaimed` runs in the same transaction. Returns false if an item is unknown;
    /// nothing is granted then.
    static bool ClaimPurchase(const ClaimList& items, bool isAnimated, std::function<void()> markClaimed = {});

    /// For the home scene only.
    static PurchaseClaimAnimation& GetPurchaseClaimAnimation();
    /// Plays the animation with its usual delay and size. Ends when every item has landed.
    static Routine PlayClaimAnimation(ClaimList items);
};
