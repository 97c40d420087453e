#include "data/purchases/PurchaseHistoryDao.h"

static constexpr int MaxRows = 50;

PurchaseHistoryDao::PurchaseHistoryDao(DatabaseService& database)
    : AutoIncrementDao(database, "purchase_history",
                       "(id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, bundleId TEXT NOT NULL, bundleValue INTEGER "
                       "NOT NULL,currency TEXT,price TEXT,timestamp TEXT,isRetry INTEGER);") {}

void PurchaseHistoryDao::Record(const std::string& bundleId, int bundleValue, const std::string& currency,
                                const std::string& price, const std::string& timestamp, bool isRetry) {
    if (Database.ExecuteObjectQuery("SELECT COUNT (*) FROM " + GetTableName()).Integer() >= MaxRows)
        Database.ExecuteUpdate(
            Format("DELETE FROM {0} WHERE id IN (SELECT id FROM {0} ORDER BY id ASC LIMIT 10);", GetTableName()));
    const auto purchase = std::make_shared<PurchaseHistoryEntity>();
    purchase->BundleId = bundleId;
    purchase->BundleValue = bundleValue;
    purchase->Currency = currency;
    purchase->Price = price;
    purchase->Timestamp = timestamp;
    purchase->IsRetry = isRetry;
    InsertEntity(purchase);
}

int PurchaseHistoryDao::GetTotalBundleValue() {
    return int(Database.ExecuteObjectQuery("SELECT IFNULL(SUM(bundleValue), 0) FROM " + GetTableName()).Integer());
}
