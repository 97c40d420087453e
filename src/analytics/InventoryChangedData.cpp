#include "analytics/InventoryChangedData.h"

#include "analytics/payloads/JsonInventory.h"
#include "device/ShopService.h"
#include "engine/core/World.h"

static std::optional<JsonInventory> cachedInventory;
static const EngineReset forgetInventory([] { cachedInventory.reset(); });

void InventoryChangedData::CacheCurrentInventory() { cachedInventory = JsonInventory(true); }
const JsonInventory* InventoryChangedData::CachedInventory() { return cachedInventory ? &*cachedInventory : nullptr; }

std::string InventoryChangedData::GetBoosterTriggerReason(InventoryType boosterType) {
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
    switch (shopTrigger) {
        case ShopTrigger::RefillPrelevel: return RefillPrelevel;
        case ShopTrigger::RefillLevelRetry: return RefillLevelRetry;
        case ShopTrigger::RefillLifePanel: return RefillLifePanel;
        default: return "Refill";
    }
}
