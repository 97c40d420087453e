/*
 * Wraps a change of the player's inventory between a snapshot taken before it and an event sent
 * after it. The snapshot is shared by the whole program and stays until the next change replaces
 * it or the engine is reset. Two mappings turn booster types and shop triggers into the reasons
 * that events carry.
 */
#include "analytics/InventoryChangedData.h"

#include "analytics/LevelStatistics.h"
#include "analytics/events/EconomyEvents.h"
#include "analytics/payloads/JsonInventory.h"
#include "app/log/Attempt.h"
#include "device/ShopService.h"
#include "engine/core/World.h"

static std::optional<JsonInventory> cachedInventory;
static const EngineReset forgetInventory([] { cachedInventory.reset(); });

void InventoryChangedData::CacheCurrentInventory() { cachedInventory = JsonInventory(true); }
// Points into the shared snapshot: a pointer that is kept shows other contents after the next
// change and is invalid after a reset.
const JsonInventory* InventoryChangedData::CachedInventory() { return cachedInventory ? &*cachedInventory : nullptr; }

bool InventoryChangedData::ChangeAndReport(const std::string& reason, const std::string& changeType,
                                           const std::string& amount, const std::function<bool()>& change) {
    // Has to come before `change`, which alters what is read here. It also happens when `change`
    // then refuses. `change` itself runs outside both attempts, so an exception it throws reaches
    // the caller.
    Attempt(LogTag::Inventory, "Reading the inventory", CacheCurrentInventory);
    if (!change()) return false;
    Attempt(LogTag::Inventory, "Reporting a change of the inventory",
            [&] { TessarAnalytics::InventoryChangedData(reason, changeType, amount); });
    return true;
}

bool InventoryChangedData::ChangeAndReport(const std::string& reason, InventoryType type, int amount,
                                           const std::function<bool()>& change) {
    // Spending 100 coins, for example, arrives as "coin" and "-100".
    return ChangeAndReport(reason, LevelStatistics::GetInventoryItemName(type), std::to_string(amount), change);
}

std::string InventoryChangedData::GetBoosterTriggerReason(InventoryType boosterType) {
    // The texts don't always follow the enumerators: `AnvilAndGlove` is reported as
    // "WreckingBallUse".
    switch (boosterType) {
        case InventoryType::Hammer: return "HammerUse";
        case InventoryType::AnvilAndGlove: return "WreckingBallUse";
        case InventoryType::Dice: return "DiceUse";
        case InventoryType::Rocket: return "RocketUse";
        case InventoryType::Bomb: return "BombUse";
        case InventoryType::Plane: return "PlaneUse";
        default: return "BoosterUse";
    }
}

std::string InventoryChangedData::GetRefillTriggerReason(ShopTrigger shopTrigger) {
    // The returned names are the constants of this class, not the enumerators, so
    // `ShopTrigger::RefillPrelevel` yields "RefillPrevel".
    switch (shopTrigger) {
        case ShopTrigger::RefillPrelevel: return RefillPrelevel;
        case ShopTrigger::RefillLevelRetry: return RefillLevelRetry;
        case ShopTrigger::RefillLifePanel: return RefillLifePanel;
        default: return "Refill";
    }
}
