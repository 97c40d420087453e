#pragma once

#include "device/BillingProduct.h"
#include "device/billing/BillingPurchase.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

/// What the billing library reports.
struct BillingEvents {
    using Text = const std::string&;

    Event<bool, Text> OnInitializeResult;                                    // result, error message
    Event<bool, const std::vector<BillingProduct>&> OnQueryInventoryResult;  // result, products
    Event<const std::vector<BillingPurchase>&, bool> OnPurchaseSuccess;      // purchases, is retry
    /// Passes the code, the error message, the product id and whether it is a retry. The product id is empty if the
    /// library's message could not be read.
    Event<ErrorCode, Text, Text, bool> OnPurchaseFail;
    Event<Text, bool> OnLog;  // message, purchase in progress
};

/// The game's end of the billing library. The library answers by sending text to the `NativeCall` methods of this
/// component's object. A message that can't be read is logged as an error and reported as a failure.
class BillingProxy : public Component, public BillingEvents {
public:
    static void Describe(Description<BillingProxy>& d);

    virtual void QueryInventory(const std::vector<std::string>& productIds) = 0;
    virtual void InitializeBilling(const std::string& publicKey) = 0;
    virtual void StartPurchase(const std::string& productId, const std::string& payload) = 0;
    virtual void ConsumePurchase(const std::string& transactionId) = 0;
    virtual void RetryPurchases() = 0;

    void NativeCallLog(const std::string& text);
    void NativeCallInitializeResult(const std::string& text);
    void NativeCallPurchaseFail(const std::string& text);
    void NativeCallPurchaseSuccess(const std::string& text);
    void NativeCallQueryInventoryResult(const std::string& text);
};
