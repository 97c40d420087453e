#pragma once

/// What a reward is made of. Sent and stored as plain numbers.
namespace RewardType {
enum : int {
    None = -1,
    Coin = 1,
    Life = 2,
    Chest = 3,
    Hammer = 4,
    AnvilGlove = 5,
    Dice = 6,
    Rocket = 7,
    Bomb = 8,
    Plane = 9,
    GiftBox = 10,
    CoinBasket = 11,
    Selectable = 12,
    DoubleCube = 13,
    Star = 14,
    MovieShoot = 15,
    CLTrophy = 16,
};
}

class RewardTypeExtensions {
public:
    /// What the player owns more of, see `InventoryType`; -1 for what is no single thing. Where nothing unlimited
    /// exists, the counted one.
    static int ToInventoryId(int rewardType, bool unlimited);
};
