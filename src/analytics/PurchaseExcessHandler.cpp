#include "analytics/PurchaseExcessHandler.h"

#include "analytics/events/EconomyEvents.h"
#include "data/inventory/InventoryService.h"

int PurchaseExcessHandler::Check(InventoryType inventoryType, int amount) {
    const int limit = inventoryType == InventoryType::Coin ? InventoryCoinLimit : InventoryItemLimit;
    const int room = limit - std::max(0, InventoryService::Instance().GetItemAmount(inventoryType));
    if (room >= amount) return amount;

    const int granted = std::max(room, 0), excess = amount - granted;
    switch (inventoryType) {
        case InventoryType::Hammer: _excessInventory.hammer = excess; break;
        case InventoryType::AnvilAndGlove: _excessInventory.wreckingball = excess; break;
        case InventoryType::Dice: _excessInventory.dice = excess; break;
        case InventoryType::Rocket: _excessInventory.rocket = excess; break;
        case InventoryType::Bomb: _excessInventory.bomb = excess; break;
        case InventoryType::Plane: _excessInventory.plane = excess; break;
        default: break;
    }
    _hasExcess = true;
    return granted;
}

void PurchaseExcessHandler::TrySendEvent() const {
    if (_hasExcess) TessarAnalytics::ExcessPurchaseData(_previousInventory, _excessInventory);
}
