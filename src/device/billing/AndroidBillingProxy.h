#pragma once

#include "device/billing/BillingProxy.h"

class BridgeObject;

/// Forwards every call over the bridge. `InitializeBilling` must come first.
class AndroidBillingProxy final : public BillingProxy {
public:
    static constexpr const char* FactoryClass = "net.velmarco.billing.BillingProxyFactory";

    static void Describe(Description<AndroidBillingProxy>& d) { d.Base<BillingProxy>(); }

    void QueryInventory(const std::vector<std::string>& productIds) override;
    void InitializeBilling(const std::string& publicKey) override;
    void StartPurchase(const std::string& productId, const std::string& payload) override;
    void ConsumePurchase(const std::string& transactionId) override;
    void RetryPurchases() override;

private:
    std::shared_ptr<BridgeObject> _nativeProxy;
};
