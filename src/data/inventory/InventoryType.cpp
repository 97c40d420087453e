#include "data/inventory/InventoryType.h"

#include <utility>

#include "items/ItemType.h"

static constexpr std::pair<InventoryType, InventoryType> Twins[] = {
    // counted, unlimited
    {InventoryType::Life, InventoryType::UnlimitedLife},
    {InventoryType::Hammer, InventoryType::UnlimitedHammer},
    {InventoryType::AnvilAndGlove, InventoryType::UnlimitedWreckingBall},
    {InventoryType::Dice, InventoryType::UnlimitedDice},
    {InventoryType::Rocket, InventoryType::UnlimitedRocket},
    {InventoryType::Bomb, InventoryType::UnlimitedBomb},
    {InventoryType::Plane, InventoryType::UnlimitedPlane},
};

InventoryType InventoryTypeUtil::GetVariant(InventoryType type, bool unlimited) {
    for (const auto& [counted, endless] : Twins)
        if (type == counted || type == endless) return unlimited ? endless : counted;
    return type;
}

int InventoryTypeUtil::GetItemType(InventoryType type) {
    switch (GetVariant(type, false)) {
        case InventoryType::Rocket: return ItemType::RocketItem;
        case InventoryType::Bomb: return ItemType::BombItem;
        case InventoryType::Plane: return ItemType::PlaneMachineItem;
        default: return 0;
    }
}

InventoryType InventoryTypeUtil::GetInventoryType(int itemType, bool unlimited) {
    switch (itemType) {
        case ItemType::RocketItem: return GetVariant(InventoryType::Rocket, unlimited);
        case ItemType::BombItem: return GetVariant(InventoryType::Bomb, unlimited);
        case ItemType::PlaneMachineItem: return GetVariant(InventoryType::Plane, unlimited);
        default: return InventoryType::None;
    }
}
