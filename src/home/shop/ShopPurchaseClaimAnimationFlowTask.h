#pragma once

#include "home/flow/BaseMainSceneFlowTask.h"
#include "home/shop/PurchaseClaim.h"

/// Shows the items of a purchase, which the player already owns. The home buttons are locked from its registration on.
class ShopPurchaseClaimAnimationFlowTask final : public BaseMainSceneFlowTask {
public:
    explicit ShopPurchaseClaimAnimationFlowTask(ClaimList rewards)
        : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::ShopPurchaseClaimAnimation), _rewards(std::move(rewards)) {}

    std::optional<Wait> DelayBeforeRunSeconds() const override { return std::nullopt; }
    void OnLaneStarted() override { DefaultLockIncrease(); }
    void Kill() override { DefaultLockDecrease(); }

    Routine Run() override {
        co_await PurchaseClaim::PlayClaimAnimation(_rewards);
        DefaultLockDecrease();
    }

private:
    const ClaimList _rewards;
};
