#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "app/scopes/ServiceScope.h"
#include "app/util/LockCounter.h"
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
/// inventory. Changes made together are sent when all of them are stored.
class InventoryService final : public UserDataScoped<InventoryService> {
public:
    using InventoryMetaData = Tessar::Protobuf::Messages::InventoryMetaData;
    static constexpr int64_t PreLevelBoosterLimit = 99, InGameBoosterLimit = 99;

    /// Outlives a change of player, and is raised for that too.
    static inline Event<> OnCoinsAmountChanged;
    /// For the boosters that are used inside a level. Outlives the first login, which may come in the middle of one.
    static inline Event<> OnInGameBoostersChanged;

    int GetItemAmount(InventoryType id) const;
    int64_t GetItemLongAmount(InventoryType id) const;
    /// Boosters are capped at 99 unless `forced`; no amount goes below 0.
    void SetItemAmount(InventoryType id, int64_t amount, AmountOptions options = {});
    /// For an unlimited item `amount` is in seconds. The cap never reduces an amount that is already above it.
    void AddItemAmount(InventoryType id, int amount, AmountOptions options = {});
    void AddUnlimitedAmount(InventoryType type, int seconds, AmountOptions options = {});
    /// Returns true without spending while the item is unlimited, unless `bypassUnlimitedType` is set.
    bool TrySpendItemAmount(InventoryType id, int amount, SpendOptions options = {});
    /// Runs `change` atomically, so that a killed game never loses coins without getting what they paid for. Returns
    /// the result of `change`.
    bool ChangeTogether(const std::function<bool()>& change);
    /// The same for a part of a greater change that must not fail with it. The exception is logged, and nothing of
    /// `change` stays. Returns false then.
    bool TryChangeTogether(const std::string& what, const std::function<void()>& change);
    /// Takes either variant of an item, and returns the counted amount and the end of the unlimited time. Returns
    /// nullopt for other ids.
    std::optional<InventoryItemModel> GetItemData(InventoryType id) const;

    int CurrentLevel() const { return GetItemAmount(InventoryType::Level); }
    void SetCurrentLevel(int level) { SetItemAmount(InventoryType::Level, level); }
    int Coins() const { return GetItemAmount(InventoryType::Coin); }
    void SetCoins(int coins) { SetItemAmount(InventoryType::Coin, coins); }
    int64_t LastLifeUsedTime() const { return GetItemLongAmount(InventoryType::LastLifeUsedTime); }
    void SetLastLifeUsedTime(int64_t seconds) { SetItemAmount(InventoryType::LastLifeUsedTime, seconds); }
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

    /// Returns the inventory for the server, with unlimited items as their remaining seconds.
    InventoryMetaData GetInventoryMetaData() const;
    std::shared_ptr<SyncInventoryCommand> GetSyncInventoryCommand() const {
        return std::make_shared<SyncInventoryCommand>();
    }
    void SendInventoryToBackend();
    /// Applies the reply to a full sync that carried `sent`: takes over the backend's inventory, to which what was
    /// gained and spent since then is added, and then applies the changes.
    void UpdateInventoryFromBackend(const InventoryMetaData& sent, const InventoryMetaData& received,
                                    const InventoryMetaData& deltaInventory);
    void SyncFullFailed() {}

private:
    static int64_t GetLimitedAmount(InventoryType id, int64_t amount);
    static int64_t LimitGain(InventoryType id, int64_t before, int64_t after);

    LockCounter _syncLock{"InventorySync"};  // held while changes are made together
    bool _isSyncDue = false;                 // once the lock is free
};
