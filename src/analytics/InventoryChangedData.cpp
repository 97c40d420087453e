#include "analytics/InventoryChangedData.h"

#include "data/inventory/InventoryType.h"
#include "device/ShopService.h"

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
