#pragma once

#include "device/billing/BillingProxy.h"

/// Answers every call with fake data after a second. For editor builds only; a desktop build uses `LocalStore`.
class EditorBillingProxy final : public BillingProxy {
public:
    static constexpr float CALLBACK_DELAY = 1;  // seconds

    static void Describe(Description<EditorBillingProxy>& d) { d.Base<BillingProxy>(); }

    void QueryInventory(const std::vector<std::string>& productIds) override;
    void InitializeBilling(const std::string& publicKey) override;
    void StartPurchase(const std::string& productId, const std::string& payload) override;
    void ConsumePurchase(const std::string& transactionId) override;
    void RetryPurchases() override;

private:
    void AnswerWithPurchase(BillingPurchase purchase, bool isRetry);
};
