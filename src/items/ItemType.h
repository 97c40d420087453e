/*
 * Defines the item kinds, the board layers, the score values and a few tests on kinds. Kinds and
 * scores are unscoped enums inside namespaces, so they convert to `int` without a cast and the
 * same name can stand in both. The order of the kinds matters beyond this header, since the name
 * table in `ToItemName` is indexed by it.
 */
#pragma once

#include <string>

/// Item kinds as stored in level files; they are passed around as plain integers.
namespace ItemType {
// The values run on from -1 without gaps. Inserting or reordering kinds would shift the later
// ones, and level files already stored would then mean other items.
enum : int {
    PlaceholderItem = -1,
    GroupItem = 0,
    CubeItem,
    RocketItem,
    BombItem,
    MagnetItem,
    PlaneMachineItem,
    DoubleRocketComboItem,
    BombRocketComboItem,
    DoubleBombComboItem,
    MagnetRocketComboItem,
    MagnetBombComboItem,
    DoubleMagnetComboItem,
    PlaneMachineRocketComboItem,
    PlaneMachineBombComboItem,
    PlaneMachineMagnetComboItem,
    DoublePlaneMachineComboItem,
    BalloonItem,
    CrateItem,
    BubbleItem,
    BirdItem,
    PopcornItem,
    LanternItem,
    CageItem,
    CanTossItem,
    ColorBalloonItem,
    GnomeItem,
    ColorCrateItem,
    PomegranateItem,
    IceItem,
    PopsicleItem,
    FlowerItem,
    IvyItem,
    GiantGnomeItem,
    LogItem,
    JarItem,
    StoneItem,
    CannonItem,
    PiggyItem,
    BillboardItem,
    SoapItem,
    BirdHouseItem,
    WallItem,
    OysterItem,
    IvyBasketItem,
    MailboxItem,
    ChainItem,
    GloveItem,
    TotemItem,
    GiantKeyItem,
    // Moves up by itself with each new kind. The name table is checked against it, so a kind
    // without a name there doesn't compile.
    EndOfList,  // add new kinds above
    // Set apart from the run above, so these don't count towards `EndOfList` and need their own
    // cases in `ToItemName`.
    InvisibleItem = 1000,
    CoinItem = 1001,
};
}

enum class ItemLayer { Floor, Main, Ceil };

namespace ItemScoreConstants {
// Points, not kinds: `CubeItem` is 10 here but 1 in `ItemType`, so keep the namespace when using
// these names.
enum : int {
    Zero = 0,
    DefaultItem = 500,
    CubeItem = 10,
    CanTossSubItem = 250,
    GnomeItem = 1000,
    BirdItem = 2500,
    PopsicleItem = 1000,
    GiantGnomeItem = 5000,
    LogItem = 500,
    PiggyItem = 1000,
    BirdHouseItem = 500,
    RocketItem = 250,
    MagnetItem = 1000,
    PlaneMachineItem = 1000,
    BombRocketComboItem = 750,
    DoubleBombComboItem = 1000,
    MagnetRocketComboItem = 1250,
    MagnetBombComboItem = 1500,
    DoubleMagnetComboItem = 2000,
    PlaneMachineRocketComboItem = 1250,
    PlaneMachineBombComboItem = 1500,
    PlaneMachineMagnetComboItem = 2000,
    DoublePlaneMachineComboItem = 2000,
    RemainingMove = 2300,
    RemainingMoveWithRocket = 2000,
};
int GetItemScoreByGoalType(int goalType);
}  // namespace ItemScoreConstants

class ItemTypeExtensions {
public:
    /// Names the kind's resource record, pool, goal and analytics entries: "CubeItem".
    static std::string ToItemName(int itemType);
    // From `RocketItem` to `PlaneMachineItem`. The bounds here and in the next test are literals
    // and don't follow a change of the enum.
    static constexpr bool IsSpecialItem(int itemType) { return itemType >= 2 && itemType <= 5; }
    // From `DoubleRocketComboItem` to `DoublePlaneMachineComboItem`.
    static constexpr bool IsSpecialCombo(int itemType) { return itemType >= 6 && itemType <= 15; }
    /// Bubbles and ivy, which soap and baskets throw onto the cells around them.
    static constexpr bool IsSpreadingCover(int itemType) {
        return itemType == ItemType::BubbleItem || itemType == ItemType::IvyItem;
    }
};
