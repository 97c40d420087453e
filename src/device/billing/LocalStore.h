#pragma once

#include "device/billing/BillingPurchase.h"
#include "engine/core/Routine.h"
#include "engine/platform/Bridge.h"

/// Stands behind the bridge on a computer, as both the factory and the billing library. No real money is involved. It
/// keeps purchases in a file until they are consumed, and the setting "local_store" decides how a purchase ends. Call
/// it on the main thread only.
class LocalStore final : public BridgeObject, public std::enable_shared_from_this<LocalStore> {
public:
    static constexpr float PaymentSeconds = 1;

    /// Does nothing if the platform or a test has installed a store.
    static void InstallIfMissing();
    static std::string FilePath();
    static std::vector<BillingPurchase> UnconsumedPurchases();

    BridgeValue Call(const std::string& method, const BridgeArguments& arguments) override;

private:
    void QueryInventory(const std::string& encodedIds) const;
    static Routine Pay(std::string receiverName, std::string productId, std::string payload);

    std::string _receiverName;
};
