#pragma once

#include "data/inventory/InventoryType.h"
#include "engine/core/NamedEnum.h"

/// What a reward is made of. Sent and stored as plain numbers.
NAMED_ENUM(RewardType, None = -1, Coin = 1, Life = 2, Chest = 3, Hammer = 4, AnvilGlove = 5, Dice = 6, Rocket = 7, Bomb = 8,
           Plane = 9, GiftBox = 10, CoinBasket = 11, Selectable = 12, DoubleCube = 13, Star = 14, MovieShoot = 15,
           CLTrophy = 16);

class RewardTypeExtensions {
public:
    /// Returns the `InventoryType` that a reward adds to, or `Invalid` if it is no single item. Falls back to the
    /// counted type if there is no unlimited one.
    static InventoryType ToInventoryId(RewardType rewardType, bool unlimited);
};
