#pragma once

#include <string>

/// Why the store did not complete a purchase. Sent as a decimal number.
enum class ErrorCode { UNKNOWN_ERROR, USER_CANCELLED, BILLING_NOT_AVAILABLE, PURCHASE_PENDING };

/// A paid purchase as the store reports it. The receipt and the signature are secrets and must never be logged.
struct BillingPurchase {
    std::string TransactionId;
    std::string ProductId;
    std::string Payload;
    std::string TransactionInfo;  // the store's receipt, as JSON
    std::string Signature;
};
