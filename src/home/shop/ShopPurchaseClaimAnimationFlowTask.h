#pragma once

#include "home/MainSceneStateService.h"
#include "home/flow/BaseMainSceneFlowTask.h"
#include "home/shop/PurchaseClaim.h"

/// Shows the items of a purchase, which the player already owns. The home buttons are locked from its construction on:
/// a second purchase before the first one's animation would replace that, and its coins would stay hidden.
class ShopPurchaseClaimAnimationFlowTask final : public BaseMainSceneFlowTask {
public:
    explicit ShopPurchaseClaimAnimationFlowTask(ClaimList rewards)
        : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::ShopPurchaseClaimAnimation), _rewards(std::move(rewards)) {}

    std::optional<Wait> DelayBeforeRunSeconds() const override { return std::nullopt; }
    void Kill() override { _buttonLocks.Release(); }

    Routine Run() override {
        co_await PurchaseClaim::PlayClaimAnimation(_rewards);
        _buttonLocks.Release();
    }

private:
    const ClaimList _rewards;
    LockHolds _buttonLocks = MainSceneStateService::Instance().HoldAllButtonLocks();
};
