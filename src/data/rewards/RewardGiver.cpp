/*
 * Turns rewards into inventory items and stores them in one transaction, so that a failure leaves
 * nothing half given. `Give` flattens the reward tree with `CollectItems` and sends counted lives
 * to the inbox, while `GiveItems` takes finished items and adds lives directly; both end in
 * `Store`. `Store` checks every item before it changes anything, then marks the claim, adds and
 * reports the items one by one and sends the inventory to the backend. The gains collected on the
 * way tell the top bar how much to hold back until `ReleaseHeldBack`.
 */
#include "data/rewards/RewardGiver.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "app/log/LogManager.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"

namespace {
using Items = std::vector<InventoryTypeAmountPair>;

enum class LivesGoTo { Inbox, Lives };

/// What was added to the things that the top bar shows.
struct CounterGains {
    int coins = 0, unlimitedLifeSeconds = 0, inboxLives = 0;
};

// Returns null outside the home scene, so callers must check; coins are then not held back.
CoinPanel* FindCoinPanel() {
    const MainSceneUI* const ui = MainSceneUI::Find();
    return ui ? ui->Panels->TopPanel->CoinPanel.Get() : nullptr;
}

// A type passes if it has an unlimited variant or is one of the four named here. `Store` refuses
// everything else before the transaction starts.
bool CanBeGiven(InventoryType type) {
    const bool hasUnlimitedVariant = InventoryTypeUtil::IsUnlimited(InventoryTypeUtil::GetVariant(type, true));
    return hasUnlimitedVariant || type == InventoryType::Life || type == InventoryType::UnlimitedLife ||
           type == InventoryType::Coin || type == InventoryType::Star;
}

/// Returns false if a reward is unknown.
bool CollectItems(const RewardList& rewards, Items& items) {
    // Chests and gift boxes can be nested, so their contents are appended to the same flat list.
    // After a false return `items` may hold part of the rewards and must not be stored.
    for (const auto& reward : rewards) {
        switch (reward->RewardType) {
            case RewardType::Chest:
            case RewardType::GiftBox:
                if (!CollectItems(reward->Rewards, items)) return false;
                break;
            case RewardType::MovieShoot:
                LogManager::LogInfo(
                    LogTag::Inventory,
                    "MovieShoot reward is a session bound reward, there is no field for it in inventory.");
                break;
            case RewardType::DoubleCube: break;
            default:
                const InventoryType type = RewardTypeExtensions::ToInventoryId(reward->RewardType, reward->IsUnlimited);
                if (type == InventoryType::Invalid) {
                    LogManager::LogError(LogTag::Inventory,
                                         Format("Can not give a reward of type {0}.", reward->RewardType));
                    return false;
                }
                // Unlimited rewards are given in minutes, but the inventory counts them in
                // seconds: an `Amount` of 30 becomes 1800. The test uses the resulting type rather
                // than `IsUnlimited`, because a reward without an unlimited type falls back to the
                // counted one and must not be multiplied.
                items.push_back({type, InventoryTypeUtil::IsUnlimited(type) ? reward->Amount * 60 : reward->Amount});
        }
    }
    return true;
}

void AddItem(const InventoryTypeAmountPair& item, const GiveOptions& options, CounterGains& gains) {
    auto [type, amount] = item;
    // Unlimited lives are added through `LifeService`, so they skip both `limitAmount` and the
    // inventory call below.
    if (type == InventoryType::UnlimitedLife) {
        LifeService::Instance().AddUnlimitedLives(amount);
        gains.unlimitedLifeSeconds += amount;
        return;
    }
    if (options.limitAmount && !InventoryTypeUtil::IsUnlimited(type)) amount = options.limitAmount(type, amount);
    // `sync` is off because `Store` sends the whole inventory once after the last item. `forced`
    // is set only when the caller brings its own limit.
    InventoryService::Instance().AddItemAmount(type, amount, {.forced = bool(options.limitAmount), .sync = false});
    // Counts the amount left after `limitAmount`, so that the panel doesn't hold back coins that
    // were cut.
    if (type == InventoryType::Coin) gains.coins += amount;
    // The lives were changed behind the back of `LifeService`, which has to read them again.
    if (type == InventoryType::Life) LifeService::Instance().ReadInventory();
}

void AddInboxLives(int amount, const GiveOptions& options, CounterGains& gains) {
    // The gain is measured instead of taken from `amount`: if 5 lives are added and the count goes
    // from 8 to 10, only 2 are held back.
    const int before = InboxDao::Instance().GetCount();
    InboxService::Instance().AddInboxLife(amount, options.inboxSource, "");
    gains.inboxLives += InboxDao::Instance().GetCount() - before;  // a full inbox takes fewer
}

/// Lives in the inbox have a name of their own, except those of the daily bonus.
std::string NameInEvents(InventoryType type, bool toInbox, const GiveOptions& options) {
    return toInbox && options.inboxSource != InboxSourceType::DailyBonus ? LevelStatistics::InboxLifeChangeTypeName
                                                                         : LevelStatistics::GetInventoryItemName(type);
}

void UpdateCounters(const CounterGains& heldBack) {
    if (CoinPanel* const coins = FindCoinPanel()) coins->AddDelayedCoins(heldBack.coins);
    LifeService::Instance().AddIncomingUnlimitedLives(heldBack.unlimitedLifeSeconds);
    InboxService::Instance().UpdateDelayedInboxLifeCount(heldBack.inboxLives);
    InboxService::Instance().UpdateInboxCount();
}

// Returns false without changing anything if an item is of a wrong type or has a negative amount;
// zero is accepted. An exception from the transaction is passed on after the counters have been
// refreshed.
bool Store(const Items& items, LivesGoTo livesGoTo, const GiveOptions& options) {
    for (const auto& [type, amount] : items) {
        if (CanBeGiven(type) && amount >= 0) continue;
        LogManager::LogError(LogTag::Inventory, Format("Can not give {0} of the item {1}.", amount, type));
        return false;
    }

    CounterGains gains;
    try {
        InventoryService::Instance().ChangeTogether([&] {
            // Runs before the items and inside the transaction, so if it throws, no item has been
            // added yet.
            if (options.markClaimed) options.markClaimed();
            // Each event compares the inventory before and after one item, so reporting can't wait for the commit.
            for (const InventoryTypeAmountPair& item : items) {
                // Only counted lives can go to the inbox. Unlimited lives take effect directly in
                // both modes.
                const bool toInbox = item.InventoryType == InventoryType::Life && livesGoTo == LivesGoTo::Inbox;
                const auto give = [&] {
                    toInbox ? AddInboxLives(item.Amount, options, gains) : AddItem(item, options, gains);
                    return true;
                };
                InventoryChangedData::ChangeAndReport(options.reason,
                                                      NameInEvents(item.InventoryType, toInbox, options),
                                                      std::to_string(item.Amount), give);
            }
            InventoryService::Instance().SendInventoryToBackend();
            return true;
        });
    } catch (...) {
        // The rollback restores the database but not what `LifeService` has in memory, so it is
        // read again. The gains are dropped, since nothing was stored that could be held back.
        LifeService::Instance().ReadInventory();
        UpdateCounters({});
        throw;
    }
    // Runs after the commit, when the gains are final. Without `holdBack` the zeros add nothing,
    // but the inbox count is still refreshed.
    UpdateCounters(options.holdBack ? gains : CounterGains());
    return true;
}
}  // namespace

bool RewardGiver::Give(const RewardList& rewards, const GiveOptions& options) {
    Items items;
    // The `&&` matters: a list that `CollectItems` left incomplete never reaches `Store`.
    return CollectItems(rewards, items) && Store(items, LivesGoTo::Inbox, options);
}

bool RewardGiver::GiveItems(const Items& items, const GiveOptions& options) {
    return Store(items, LivesGoTo::Lives, options);
}

void RewardGiver::ReleaseHeldBack() {
    if (CoinPanel* const coins = FindCoinPanel()) coins->ClearDelayedCoins();
    LifeService::Instance().ClearIncomingUnlimitedLives();
    InboxService::Instance().ClearDelayedInboxLives();
    // Comes after the delayed lives are cleared, so that the refreshed count includes them.
    InboxService::Instance().UpdateInboxCount();
}
