#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "app/scopes/ServiceScope.h"
#include "backend/session/SyncInventoryCommand.h"
#include "data/inventory/InventoryItemModel.h"
#include "data/inventory/InventoryType.h"

namespace Tessar::Protobuf::Messages {
class InventoryMetaData;
}

struct AmountOptions {
    bool forced = false;  // ignores the limit on boosters
    bool sync = true;     // sends the inventory to the backend
};

struct SpendOptions {
    bool bypassUnlimitedType = false;  // spends a counted item even while its unlimited version is active
};

/// What the player owns. Every change is stored at once; a synced one is sent to the server at once too, as the whole
/// inventory.
class InventoryService final : public UserDataScoped<InventoryService> {
public:
    using InventoryMetaData = Tessar::Protobuf::Messages::InventoryMetaData;
    static constexpr int64_t PreLevelBoosterLimit = 99, InGameBoosterLimit = 99;

    /// Of whoever plays: outlives a change of the player, and tells of it.
    static inline Event<> OnCoinsAmountChanged;

    int GetItemAmount(int id) const;
    int64_t GetItemLongAmount(int id) const;
    /// Boosters end at 99 unless `forced`; nothing falls below 0.
    void SetItemAmount(int id, int64_t amount, AmountOptions options = {});
    /// For an unlimited item the amount are seconds. The limit takes nothing away from who has bought more.
    void AddItemAmount(int id, int amount, AmountOptions options = {});
    void AddUnlimitedAmount(int type, int seconds, AmountOptions options = {});
    /// True also without spending, while the item is unlimited and that is not bypassed.
    bool TrySpendItemAmount(int id, int amount, SpendOptions options = {});
    /// Stores all that it changes or nothing, wherever the game is killed: no coins are gone without what they paid
    /// for. Answers as `change` does.
    bool ChangeTogether(const std::function<bool()>& change);
    /// Either twin gives the amount of the counted and the end of the unlimited one. None for what is no possession.
    std::optional<InventoryItemModel> GetItemData(int id) const;

    int CurrentLevel() const { return GetItemAmount(InventoryType::Level); }
    void SetCurrentLevel(int level) { SetItemAmount(InventoryType::Level, level); }
    int Coins() const { return GetItemAmount(InventoryType::Coin); }
    void SetCoins(int coins) { SetItemAmount(InventoryType::Coin, coins); }
    int LastLifeUsedTime() const { return GetItemAmount(InventoryType::LastLifeUsedTime); }
    void SetLastLifeUsedTime(int seconds) { SetItemAmount(InventoryType::LastLifeUsedTime, seconds); }
    int Data() const { return GetItemAmount(InventoryType::Data); }
    void SetData(int data) { SetItemAmount(InventoryType::Data, data); }
    int LastDidaRuvuClaim() const { return GetItemAmount(InventoryType::LastDidaRuvuClaim); }
    void SetLastDidaRuvuClaim(int claim) { SetItemAmount(InventoryType::LastDidaRuvuClaim, claim); }
    int TaskStarCount() const { return GetItemAmount(InventoryType::TaskStar); }
    void SetTaskStarCount(int count) { SetItemAmount(InventoryType::TaskStar, count); }
    int CurrentEpisodeId() const { return GetItemAmount(InventoryType::Episode); }
    void SetCurrentEpisodeId(int episodeId) { SetItemAmount(InventoryType::Episode, episodeId); }
    int64_t CurrentEpisodeActions() const { return GetItemLongAmount(InventoryType::Action); }
    void SetCurrentEpisodeActions(int64_t actions) { SetItemAmount(InventoryType::Action, actions); }

    /// For the server. Unlimited items as the seconds they have left.
    InventoryMetaData GetInventoryMetaData() const;
    std::shared_ptr<SyncInventoryCommand> GetSyncInventoryCommand() const {
        return std::make_shared<SyncInventoryCommand>();
    }
    void SendInventoryToBackend();
    /// The answer to a full sync: replaces everything, then applies the changes.
    void UpdateInventoryFromBackend(const InventoryMetaData& inventoryData, const InventoryMetaData& deltaInventory);
    void SyncFullFailed() {}

private:
    static int64_t GetLimitedAmount(int id, int64_t amount);
};
