#include "data/inventory/InventoryService.h"

#include "app/log/Attempt.h"
#include "app/time/TimeService.h"
#include "backend/channel/TessarBackendService.h"
#include "data/inventory/InventoryDao.h"
#include "data/inventory/LifeService.h"
#include "engine/util/Format.h"
#include "engine/util/Numbers.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "episodes/tasks/StarTaskService.h"
#include "protocol/core/inventoryMetaData.pb.h"

int InventoryService::GetItemAmount(InventoryType id) const { return InventoryDao::Instance().GetInventoryAmount(id); }
int64_t InventoryService::GetItemLongAmount(InventoryType id) const {
    return InventoryDao::Instance().GetInventoryLongAmount(id);
}

static bool IsInGameBooster(InventoryType id) { return id >= InventoryType::Hammer && id <= InventoryType::Dice; }

int64_t InventoryService::GetLimitedAmount(InventoryType id, int64_t amount) {
    if (IsInGameBooster(id)) return std::min(amount, InGameBoosterLimit);
    if (id >= InventoryType::Rocket && id <= InventoryType::Plane) return std::min(amount, PreLevelBoosterLimit);
    return amount;
}

/// The limit cuts only what is gained: it never takes away what is already above it.
int64_t InventoryService::LimitGain(InventoryType id, int64_t before, int64_t after) {
    return after <= before ? after : std::max(before, GetLimitedAmount(id, after));
}

void InventoryService::SetItemAmount(InventoryType id, int64_t amount, AmountOptions options) {
    amount = std::max<int64_t>(0, options.forced ? amount : GetLimitedAmount(id, amount));
    InventoryDao::Instance().SetItemAmount(id, amount);
    LogManager::LogInfo(LogTag::Inventory, Format("Amount set as {0} for inventory entry with id: {1}.", amount, id));
    if (id == InventoryType::Coin) OnCoinsAmountChanged.Raise();
    if (IsInGameBooster(id)) OnInGameBoostersChanged.Raise();
    if (options.sync) SendInventoryToBackend();
}

void InventoryService::AddItemAmount(InventoryType id, int amount, AmountOptions options) {
    LogManager::LogInfo(LogTag::Inventory, Format("Trying to add {0} to inventory entry with id: {1}.", amount, id));
    if (InventoryTypeUtil::IsUnlimited(id)) return AddUnlimitedAmount(id, amount, options);
    // A damaged save can hold a negative amount, which must not swallow what is added.
    const int64_t before = std::max(0, GetItemAmount(id)), after = before + amount;
    const int64_t allowed = options.forced ? after : LimitGain(id, before, after);
    SetItemAmount(id, allowed, {.forced = true, .sync = options.sync});  // the limit has been applied above
}

void InventoryService::AddUnlimitedAmount(InventoryType type, int seconds, AmountOptions options) {
    if (!InventoryTypeUtil::IsUnlimited(type))
        return LogManager::LogWarning(LogTag::Inventory,
                                      Format("Trying to add duration to regular item, returning. Item id: {0}", type));
    SetItemAmount(type, seconds + std::max(TimeService::Instance().CurrentTimeInSeconds(), GetItemLongAmount(type)),
                  {.sync = options.sync});
}

bool InventoryService::TrySpendItemAmount(InventoryType id, int amount, SpendOptions options) {
    LogManager::LogInfo(LogTag::Inventory,
                        Format("Trying to spend {0} from inventory entry with id: {1}.", amount, id));
    const std::optional<InventoryItemModel> item = GetItemData(id);
    if (!item) return false;
    if (item->IsUnlimited() && !options.bypassUnlimitedType) return true;
    if (item->Amount < amount) {
        LogManager::LogInfo(
            LogTag::Inventory,
            Format("Insufficient amount of inventory entry with id: {0}. Required: {1} - Available: {2}", id, amount,
                   item->Amount));
        return false;
    }
    SetItemAmount(id, int64_t(item->Amount) - amount, {.forced = true});
    LogManager::LogInfo(LogTag::Inventory, Format("Spent {0} from inventory entry with id: {1}.", amount, id));
    return true;
}

bool InventoryService::ChangeTogether(const std::function<bool()>& change) {
    LockHold syncLock = _syncLock.Hold();
    bool answer = false;
    try {
        answer = InventoryDao::Instance().ChangeTogether(change);
    } catch (...) {
        // The counters show amounts that were not stored.
        OnCoinsAmountChanged.Raise();
        OnInGameBoostersChanged.Raise();
        throw;
    }
    syncLock.Release();
    if (_isSyncDue) SendInventoryToBackend();
    return answer;
}

bool InventoryService::TryChangeTogether(const std::string& what, const std::function<void()>& change) {
    return Attempt(LogTag::Inventory, what, [&] {
        ChangeTogether([&] {
            change();
            return true;
        });
    });
}

std::optional<InventoryItemModel> InventoryService::GetItemData(InventoryType id) const {
    const InventoryType counted = InventoryTypeUtil::GetVariant(id, false),
                        unlimited = InventoryTypeUtil::GetVariant(id, true);
    if (counted != unlimited) return InventoryItemModel(true, GetItemAmount(counted), GetItemLongAmount(unlimited));
    switch (id) {
        case InventoryType::Coin:
        case InventoryType::Level:
        case InventoryType::Star:
        case InventoryType::LastDidaRuvuClaim: return InventoryItemModel(false, GetItemAmount(id), 0);
        default: break;
    }
    LogManager::LogError(LogTag::Inventory, Format("Unsupported get item data call, returning null! id: {0}", id));
    return {};
}

// ---- the server's copy ----

InventoryService::InventoryMetaData InventoryService::GetInventoryMetaData() const {
    using enum InventoryType;
    const auto secondsLeft = [&](InventoryType type) { return GetItemData(type)->GetRemainingTime(); };
    InventoryMetaData data;
    data.set_coins(GetItemAmount(Coin));
    data.set_level(GetItemAmount(Level));
    data.set_stars(GetItemAmount(Star));
    data.set_life(GetItemAmount(Life));
    data.set_booster1(GetItemAmount(Hammer));
    data.set_booster2(GetItemAmount(AnvilAndGlove));
    data.set_booster3(GetItemAmount(Dice));
    data.set_prelevel1(GetItemAmount(Rocket));
    data.set_prelevel2(GetItemAmount(Bomb));
    data.set_prelevel3(GetItemAmount(Plane));
    data.set_unlimitedbooster1(secondsLeft(UnlimitedHammer));
    data.set_unlimitedbooster2(secondsLeft(UnlimitedWreckingBall));
    data.set_unlimitedbooster3(secondsLeft(UnlimitedDice));
    data.set_unlimitedprelevel1(secondsLeft(UnlimitedRocket));
    data.set_unlimitedprelevel2(secondsLeft(UnlimitedBomb));
    data.set_unlimitedprelevel3(secondsLeft(UnlimitedPlane));
    data.set_unlimitedlife(secondsLeft(UnlimitedLife));
    data.set_lastusedlife(ClampToInt(GetItemLongAmount(InventoryType::LastLifeUsedTime)));
    data.set_data(GetItemAmount(InventoryType::Data));
    data.set_lastdidaruvuclaim(GetItemAmount(InventoryType::LastDidaRuvuClaim));
    data.set_taskstars(GetItemAmount(TaskStar));
    data.set_episode(GetItemAmount(Episode));
    data.set_actions(GetItemLongAmount(Action));
    return data;
}

void InventoryService::SendInventoryToBackend() {
    _isSyncDue = _syncLock.IsLocked();
    if (!_isSyncDue) TessarBackendService::Instance().Send(GetSyncInventoryCommand());
}

void InventoryService::UpdateInventoryFromBackend(const InventoryMetaData& sent, const InventoryMetaData& received,
                                                  const InventoryMetaData& deltaInventory) {
    // An inventory that was not sent reads as empty; a real one always has a level.
    if (received.level() == 0)
        return LogManager::LogError(LogTag::Inventory, "The server's inventory is empty, the local one stays.");
    const bool isNewToBackend = InventoryDao::Instance().UpdateFromBackend(sent, received, deltaInventory);
    if (deltaInventory.actions() != 0 && ScopeManager::IsScopeActive(ServiceScopeEnum::MainSceneScope)) {
        StarTaskMigrateUtil::TryMigrate();
        StarTaskService::Instance().Initialize();
    }
    if (LifeService* const lives = LifeService::Find()) lives->ReadInventory();
    if (isNewToBackend) SendInventoryToBackend();
}
