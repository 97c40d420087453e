#pragma once

/// What can be owned. Stored, sent and written into rewards as plain numbers.
namespace InventoryType {
enum : int {
    Life = 1,
    Coin = 2,
    Level = 3,
    Star = 4,
    Hammer = 10,
    AnvilAndGlove = 11,
    Dice = 12,
    Rocket = 20,
    Bomb = 21,
    Plane = 22,
    // For these, the amount is the Unix time at which they end.
    UnlimitedLife = 30,
    UnlimitedRocket = 31,
    UnlimitedBomb = 32,
    UnlimitedPlane = 33,
    UnlimitedHammer = 40,
    UnlimitedWreckingBall = 41,
    UnlimitedDice = 42,
    LastLifeUsedTime = 50,
    Data = 51,
    LastDidaRuvuClaim = 52,
    TaskStar = 60,
    Episode = 61,
    Action = 62,
    MovieShoot = 63,  // the last one is never stored
};
}

class InventoryTypeUtil {
public:
    static constexpr bool IsUnlimited(int type) { return (type >= 30 && type <= 33) || (type >= 40 && type <= 42); }
    /// The special item that a pre-level booster puts on the board; 0 for all others.
    static int GetItemType(int type);
    static int GetInventoryType(int itemType, bool unlimited);
    /// Returns the counted or the unlimited variant, or `type` itself if it has no variants.
    static int GetVariant(int type, bool unlimited);
};
