#pragma once

/// What can be owned. Stored, sent and written into rewards as plain numbers.
enum class InventoryType {
    Invalid = -1,
    None = 0,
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

class InventoryTypeUtil {
public:
    static constexpr bool IsUnlimited(InventoryType type) {
        using enum InventoryType;
        return (type >= UnlimitedLife && type <= UnlimitedPlane) || (type >= UnlimitedHammer && type <= UnlimitedDice);
    }
    /// The special item that a pre-level booster puts on the board; 0 for all others.
    static int GetItemType(InventoryType type);
    static InventoryType GetInventoryType(int itemType, bool unlimited);
    /// Returns the counted or the unlimited variant, or `type` itself if it has no variants.
    static InventoryType GetVariant(InventoryType type, bool unlimited);
};
