#pragma once

#include "app/scopes/ServiceScope.h"

/// Remembers the player's recent purchases with a value that doesn't depend on their currency.
class PurchaseHistoryService final : public ApplicationScoped<PurchaseHistoryService> {
public:
    /// A failure is only logged, so that the purchase goes on.
    void Record(const std::string& bundleId, const std::string& currency, const std::string& price, bool isRetry);
    /// The sum of the default prices, each rounded to a whole number.
    int GetTotalBundleValue();
};
