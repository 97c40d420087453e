#pragma once

#include <functional>
#include <map>

#include "data/database/DefaultDao.h"
#include "data/inventory/InventoryType.h"

namespace Tessar::Protobuf::Messages {
class InventoryMetaData;
}

class InventoryEntity final : public EntityBase<int> {
public:
    InventoryEntity() = default;
    InventoryEntity(InventoryType type, int64_t amount) : Amount(amount) { Id = int(type); }

    int64_t Amount = 0;

    COLUMNS(Amount);
    std::string ToString() const override;
};

/// The stored inventory; reads come from memory. `InventoryService` handles limits, events and syncing.
class InventoryDao final : public DefaultDao<InventoryEntity>, public UserDatabaseAccess<InventoryDao> {
public:
    using InventoryMetaData = Tessar::Protobuf::Messages::InventoryMetaData;
    explicit InventoryDao(DatabaseService& database);
    void PrepareTable() override;

    void SetItemAmount(InventoryType inventoryId, int64_t amount);
    int GetInventoryAmount(InventoryType inventoryId) const {
        return int(GetInventoryLongAmount(inventoryId));
    }  // its low 32 bits
    int64_t GetInventoryLongAmount(InventoryType inventoryId) const;

    void InsertEntity(const Entity& entity) override;
    void UpdateEntity(const Entity& entity) override;

    /// Runs `change` in one transaction. If it fails, the amounts are restored.
    bool ChangeTogether(const std::function<bool()>& change);
    /// Applies, in one transaction, the inventory that the server returned for `sent`, and its changes. Returns true if
    /// the result is not the inventory that it returned.
    bool UpdateFromBackend(const InventoryMetaData& sent, const InventoryMetaData& received,
                           const InventoryMetaData& delta);

protected:
    void CreateTable() override;

private:
    void ReadAmounts();
    void UpdateInventory(const InventoryMetaData& sent, const InventoryMetaData& received);
    bool TryUpdateWithDeltaInventory(const InventoryMetaData& delta);
    void UpdateUnlimitedItemAmount(InventoryType type, int deltaSeconds);

    std::map<InventoryType, int64_t> _amounts;
    int _initialCoinAmount = 0;
};
