#pragma once

#include "backend/channel/Command.h"
#include "device/billing/BillingPurchase.h"

/// Asks the backend whether a purchase is genuine. The sender polls `Completed` and then reads the verdict.
class ValidatePaymentCommand final
    : public CommandOf<Messages::ValidatePaymentMessage, Messages::ValidatePaymentResponseMessage> {
public:
    static constexpr int StoreType = 1;

    explicit ValidatePaymentCommand(BillingPurchase purchase) : Purchase(std::move(purchase)) {}

    const BillingPurchase Purchase;
    bool Completed = false, RequestArrived = false;
    bool Result = false;         // the purchase is genuine
    bool ConsumeAdvice = false;  // a refused purchase should be consumed, so that the store stops reporting it
    std::string Products;

    int TimeoutInSeconds() const override { return 15; }

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override;
};
