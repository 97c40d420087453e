#pragma once

#include "app/scopes/ServiceScope.h"
#include "device/billing/BillingProxy.h"

/// The billing client: creates the proxy that suits the platform, and passes calls and events through.
class BillingFacade final : public ApplicationScoped<BillingFacade>, public BillingEvents {
public:
    static constexpr const char* VERSION = "113";

    BillingFacade();

    /// Always ends in `OnInitializeResult`. A call during another initialization is refused.
    void InitializeBilling(const std::string& publicKey);
    /// Lets the next call start anew. An answer that still arrives is passed on.
    void GiveUpInitialization() { _isInitializationInProgress = false; }
    void QueryInventory(const std::vector<std::string>& productIds) { _billingProxy->QueryInventory(productIds); }
    void StartPurchase(const std::string& productId, const std::string& payload) {
        _billingProxy->StartPurchase(productId, payload);
    }
    void ConsumePurchase(const std::string& transactionId) { _billingProxy->ConsumePurchase(transactionId); }
    void RetryPurchases() { _billingProxy->RetryPurchases(); }

private:
    void CreatePlatformSpecificProxy();
    void InitializeResult(bool result, const std::string& errorMessage);

    static inline int _counter = 0;  // of the proxies created
    Ref<BillingProxy> _billingProxy;
    bool _isInitializationDone = false, _isInitializationInProgress = false;
    std::vector<Subscription> _subscriptions;
};
