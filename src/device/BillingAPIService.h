#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Purchases through the platform's store.
class BillingAPIService final : public ApplicationScoped<BillingAPIService> {
public:
    void Initialize() { NOT_BUILT_YET("billing"); }
    /// Those that were paid and not delivered.
    void RetryPurchases() {}
};
