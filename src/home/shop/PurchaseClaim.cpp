/*
 * Grants purchased items through `RewardGiver` and reports what exceeded the limits, and
 * separately plays the animation that shows the items.
 */
#include "home/shop/PurchaseClaim.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/PurchaseExcessHandler.h"
#include "app/log/Attempt.h"
#include "app/resources/CreateFromTemplate.h"
#include "data/inventory/InventoryService.h"
#include "home/shop/PurchaseClaimAnimation.h"

bool PurchaseClaim::ClaimPurchase(const ClaimList& items, bool isAnimated, std::function<void()> markClaimed) {
    PurchaseExcessHandler excess;
    // `limitAmount` refers to the local `excess`, so it may only be called while `GiveItems` runs.
    const bool isGiven = RewardGiver::GiveItems(
        items, {.reason = InventoryChangedData::ShopPurchase,
                .markClaimed = std::move(markClaimed),
                .holdBack = isAnimated,
                .limitAmount = [&](InventoryType type, int amount) { return excess.Check(type, amount); }});
    // Reported only after a successful grant, since a refused purchase has no excess.
    if (isGiven) Attempt(LogTag::Purchase, "Reporting the excess", [&] { excess.TrySendEvent(); });
    return isGiven;
}

PurchaseClaimAnimation& PurchaseClaim::GetPurchaseClaimAnimation() {
    return CreateFromTemplate<PurchaseClaimAnimation>("UI/ShopPurchaseClaimAnimation",
                                                      ScopeManager::MainSceneScope()->ScopeObject());
}

// The list is taken by value so that it lives as long as the routine. The wait also ends if the
// animation is destroyed early.
Routine PurchaseClaim::PlayClaimAnimation(ClaimList items) {
    const Ref<PurchaseClaimAnimation> animation = &GetPurchaseClaimAnimation();
    animation->PlayPurchaseClaimSequence(items, PurchaseClaimAnimation::InitialDelay, false);
    while (animation && animation->AnimationLockCounter.IsLocked()) co_await NextFrame();
}
