#pragma once

#include "data/database/AutoIncrementDao.h"

struct GrantedPurchaseEntity final : AutoIncrementEntity {
    std::string TransactionId;
    COLUMNS(TransactionId);
};

/// The store transactions whose items the player has received. A row is written in the same database transaction as
/// the items, so a purchase that the store reports again is never granted twice.
class GrantedPurchaseDao final : public AutoIncrementDao<GrantedPurchaseEntity>,
                                 public UserDatabaseAccess<GrantedPurchaseDao> {
public:
    explicit GrantedPurchaseDao(DatabaseService& database)
        : AutoIncrementDao(database, "granted_purchase",
                           "(id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, transactionId TEXT NOT NULL UNIQUE);") {}

    bool Contains(const std::string& transactionId) {
        return SelectFirst("WHERE transactionId=?", {transactionId}) != nullptr;
    }
    /// Throws if the transaction is already there.
    void Add(const std::string& transactionId) {
        const auto row = std::make_shared<GrantedPurchaseEntity>();
        row->TransactionId = transactionId;
        InsertEntity(row);
    }
    /// Returns false while the rows exist in memory only, because the save can't be written.
    bool IsSaved() const { return Database.IsSaved(); }
};
