/*
 * Adds the default price of a bundle to each purchase and passes both to the purchase database,
 * which also supplies the total.
 */
#include "analytics/hosted/PurchaseHistoryService.h"

#include "app/time/TimeUtils.h"
#include "data/purchases/PurchaseHistoryDao.h"
#include "device/SalesData.h"
#include "engine/util/Numbers.h"

void PurchaseHistoryService::Record(const std::string& bundleId, const std::string& currency, const std::string& price,
                                    bool isRetry) {
    try {
        double defaultPrice = 0;
        ParseNumber(SalesData::DefaultPriceOf(bundleId), defaultPrice);
        // The default price is rounded before it is stored, so two purchases at 4.99 count as 10
        // and not 9.98. The currency and the price paid are stored beside it as text.
        PurchaseHistoryDao::Instance().Record(bundleId, int(RoundToEven(defaultPrice)), currency, price,
                                              std::to_string(TimeUtils::CurrentUnixTimeInSeconds()), isRetry);
    } catch (const std::exception& e) {
        LogManager::LogWarning(LogTag::Database,
                               Format("Exception while trying to record payment history. Exception: {0}", e.what()));
    }
}

int PurchaseHistoryService::GetTotalBundleValue() { return PurchaseHistoryDao::Instance().GetTotalBundleValue(); }
