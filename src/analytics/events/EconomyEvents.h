#pragma once

#include <memory>
#include <string>
#include <vector>

struct BillingProduct;
struct JsonInventory;
struct RewardData;
struct StarActionData;
enum class BillingResult;

/// The inventory that the next purchase event reports as the previous one.
class PurchaseData {
public:
    /// Call just before a purchase is applied.
    static void CacheCurrentInventory();
};

namespace TessarAnalytics {

/// Features call `InventoryChangedData::ChangeAndReport`, which sends this after the change.
void InventoryChangedData(const std::string& triggerReason, const std::string& changeType, const std::string& amount,
                          const std::vector<std::shared_ptr<RewardData>>& rewardData = {});
/// Never throws.
void PurchaseData(bool success, const BillingProduct& billingProduct, const std::string& transactionId,
                  const std::string& orderId, const std::string& reason, BillingResult result,
                  const std::string& error = "");
void ExcessPurchaseData(const JsonInventory& previousInventory, const JsonInventory& excessInventory);
void SendTaskCompleteData(const StarActionData& starActionData,
                          const std::vector<std::shared_ptr<RewardData>>& rewardData, const std::string& triggeredFrom);

}  // namespace TessarAnalytics
