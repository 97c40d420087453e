#pragma once

#include "data/database/AutoIncrementDao.h"

struct PurchaseHistoryEntity final : AutoIncrementEntity {
    std::string BundleId;
    int BundleValue = 0;  // the default price as a whole number
    std::string Currency, Price, Timestamp;
    bool IsRetry = false;
    COLUMNS(BundleId, BundleValue, Currency, Price, Timestamp, IsRetry);
};

/// The player's latest purchases, at most 50.
class PurchaseHistoryDao final : public AutoIncrementDao<PurchaseHistoryEntity>,
                                 public UserDatabaseAccess<PurchaseHistoryDao> {
public:
    explicit PurchaseHistoryDao(DatabaseService& database);

    /// Deletes the ten oldest rows first if the table is full.
    void Record(const std::string& bundleId, int bundleValue, const std::string& currency, const std::string& price,
                const std::string& timestamp, bool isRetry);
    int GetTotalBundleValue();
};
