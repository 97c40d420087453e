/*
 * Maps a reward type and its unlimited flag to the inventory type that stores it.
 */
#include "data/rewards/RewardType.h"

InventoryType RewardTypeExtensions::ToInventoryId(RewardType rewardType, bool unlimited) {
    switch (rewardType) {
        case RewardType::Coin:
        // A basket is only another look for coins. Both ignore `unlimited`, as do stars and movie
        // shoots below.
        case RewardType::CoinBasket: return InventoryType::Coin;
        case RewardType::Life: return unlimited ? InventoryType::UnlimitedLife : InventoryType::Life;
        case RewardType::Hammer: return unlimited ? InventoryType::UnlimitedHammer : InventoryType::Hammer;
        case RewardType::AnvilGlove:
            return unlimited ? InventoryType::UnlimitedWreckingBall : InventoryType::AnvilAndGlove;
        case RewardType::Dice: return unlimited ? InventoryType::UnlimitedDice : InventoryType::Dice;
        case RewardType::Rocket: return unlimited ? InventoryType::UnlimitedRocket : InventoryType::Rocket;
        case RewardType::Bomb: return unlimited ? InventoryType::UnlimitedBomb : InventoryType::Bomb;
        case RewardType::Plane: return unlimited ? InventoryType::UnlimitedPlane : InventoryType::Plane;
        case RewardType::Star: return InventoryType::Star;
        case RewardType::MovieShoot: return InventoryType::MovieShoot;
        // Covers containers, choices and types without an inventory item. `RewardGiver` unpacks
        // chests and gift boxes and skips double cubes before asking, but a `Selectable` or
        // `CLTrophy` ends here and makes it refuse the whole list.
        default: return InventoryType::Invalid;
    }
}
