#pragma once

#include <map>
#include <set>

#include "app/scopes/ServiceScope.h"
#include "device/BillingProduct.h"
#include "device/billing/BillingPurchase.h"

class ValidatePaymentCommand;

/// Purchases for real money. Every paid purchase is validated by the backend, then granted and saved, and only then
/// consumed at the store. Until that last step the store reports it again, so none is lost or granted twice.
class BillingAPIService final : public ApplicationScoped<BillingAPIService> {
public:
    /// With `isHeldBack`, the top bar doesn't show the granted coins and lives until they are animated.
    using PurchaseCallback = std::function<void(BillingResult result, const std::string& productId, bool isHeldBack)>;

    BillingAPIService();
    void Destroy() override { _subscriptions.clear(); }

    /// Connects to the store and asks for its products.
    void Initialize();
    /// The callback runs exactly once. With `Success`, the items are already in the inventory. `None` means that the
    /// store did not answer; if it reports the purchase as paid later, the items are granted and announced then.
    void StartPurchase(const std::string& productId, const std::string& reason,
                       PurchaseCallback onReturnFromNativeDialog);
    /// Asks the store to report every purchase that was paid and not consumed.
    void RetryPurchases();

    /// Returns null if the store hasn't listed that product.
    const BillingProduct* GetBillingProduct(const std::string& productId) const;
    /// Returns nullopt if the store hasn't given a price.
    std::optional<std::string> GetPriceText(const std::string& productId) const;
    /// Returns a price with its currency, in text markup.
    static std::string CreatePriceText(const std::string& price, const std::string& currency);
    static std::string GetInitialSpaces(size_t characterCount);
    /// Returns an empty string if the receipt can't be read.
    static std::string GetOrderId(const std::string& receipt);

private:
    struct PurchaseInProgress {
        PurchaseCallback OnEnd;
        bool IsAnswered = false;  // by the store
    };
    struct PurchaseVerification {
        std::shared_ptr<ValidatePaymentCommand> Command;
        bool Ended = false;
        bool ForceRetry = false;
    };
    using Verifications = std::vector<PurchaseVerification>;

    void PerformOnInitializeResult(bool result, const std::string& errorMessage);
    void PerformOnQueryInventoryResult(bool result, const std::vector<BillingProduct>& products);
    void PerformOnPurchaseFail(ErrorCode code, const std::string& errorMessage, const std::string& productId,
                               bool isRetry);
    void PerformOnPurchaseSuccess(const std::vector<BillingPurchase>& purchases, bool isRetry);

    void QueryInventory();
    void WhenInitialized(std::function<void(bool isReady)> action);
    Routine GiveUpOnStore(std::string productId, std::weak_ptr<PurchaseInProgress> purchase);
    /// Returns true if this is the first answer to a caller.
    bool StoreAnswered(const std::string& productId);
    Routine WaitAndFail(std::string productId, BillingResult result, std::string errorMessage, bool isRetry);
    void CancelFailureWaits(const std::string& productId);

    Routine Verify(std::vector<BillingPurchase> purchases, bool isRetry);
    Routine ValidateAndApply(std::vector<BillingPurchase> purchases, bool isRetry);
    Verifications SendToBackend(const std::vector<BillingPurchase>& purchases);
    static bool CollectVerdicts(Verifications& verifications);
    bool TryRefuse(const ValidatePaymentCommand& verdict);
    void Apply(const BillingPurchase& purchase, bool isRetry);
    static bool Grant(const BillingPurchase& purchase, bool isAnimated);
    static void Consume(const std::string& transactionId);

    /// Hands the result to the caller that waits for this product, if there is one.
    void Finish(const std::string& productId, BillingResult result, bool isHeldBack = false);
    void SendAnalyticsData(const BillingPurchase& purchase, const std::string& reason, BillingResult result,
                           const std::string& error = "") const;

    bool _ready = false, _initialized = false, _initializationInProgress = false;
    bool _isReplayMissed = false;  // the store wasn't ready for it
    std::vector<BillingProduct> _products;
    // All three are keyed by product id.
    std::set<std::string> _requestedPurchases;  // the store may still report a success
    std::map<std::string, std::shared_ptr<PurchaseInProgress>> _purchasesInProgress;
    std::multimap<std::string, std::shared_ptr<Task>> _failureWaits;
    std::set<std::pair<std::string, std::string>> _purchasesInVerification;  // product and transaction ids
    std::string _purchaseTriggerReason;
    std::vector<Subscription> _subscriptions;
};
