/*
 * Turns goals into scores and item kinds into names. Neither lookup fails on an unknown number:
 * one falls back to the default score, the other to the placeholder's name.
 */
#include "items/ItemType.h"

#include "board/goals/GoalType.h"

// The unqualified names here are the scores of this namespace, not the kinds of `ItemType`:
// `BirdItem` means 2500, while the kind of that name is 19.
int ItemScoreConstants::GetItemScoreByGoalType(int goalType) {
    switch (goalType) {
        case GoalType::BirdGoal: return BirdItem;
        case GoalType::CanTossGoal: return CanTossSubItem;
        case GoalType::GnomeGoal: return GnomeItem;
        case GoalType::PopsicleGoal: return PopsicleItem;
        case GoalType::PiggyGoal: return PiggyItem;
        case GoalType::GiantGnomeGoal: return GiantGnomeItem;
        case GoalType::YellowCubeGoal:
        case GoalType::RedCubeGoal:
        case GoalType::BlueCubeGoal:
        case GoalType::GreenCubeGoal:
        case GoalType::PurpleCubeGoal:
        case GoalType::OrangeCubeGoal: return CubeItem;
        default: return DefaultItem;
    }
}

std::string ItemTypeExtensions::ToItemName(int itemType) {
    // Must follow the order of the `ItemType` enum, shifted by one because `PlaceholderItem` is
    // -1.
    static constexpr const char* Names[] = {
        "PlaceholderItem",
        "GroupItem",
        "CubeItem",
        "RocketItem",
        "BombItem",
        "MagnetItem",
        "PlaneMachineItem",
        "DoubleRocketComboItem",
        "BombRocketComboItem",
        "DoubleBombComboItem",
        "MagnetRocketComboItem",
        "MagnetBombComboItem",
        "DoubleMagnetComboItem",
        "PlaneMachineRocketComboItem",
        "PlaneMachineBombComboItem",
        "PlaneMachineMagnetComboItem",
        "DoublePlaneMachineComboItem",
        "BalloonItem",
        "CrateItem",
        "BubbleItem",
        "BirdItem",
        "PopcornItem",
        "LanternItem",
        "CageItem",
        "CanTossItem",
        "ColorBalloonItem",
        "GnomeItem",
        "ColorCrateItem",
        "PomegranateItem",
        "IceItem",
        "PopsicleItem",
        "FlowerItem",
        "IvyItem",
        "GiantGnomeItem",
        "LogItem",
        "JarItem",
        "StoneItem",
        "CannonItem",
        "PiggyItem",
        "BillboardItem",
        "SoapItem",
        "BirdHouseItem",
        "WallItem",
        "OysterItem",
        "IvyBasketItem",
        "MailboxItem",
        "ChainItem",
        "GloveItem",
        "TotemItem",
        "GiantKeyItem",
    };
    // Catches a missing or surplus name at compile time, but not two names in the wrong order.
    static_assert(std::size(Names) == ItemType::EndOfList + 1);
    // These two kinds have values far outside the table, so they are handled before the range
    // check.
    if (itemType == ItemType::InvisibleItem) return "InvisibleItem";
    if (itemType == ItemType::CoinItem) return "CoinItem";
    const bool isListed = itemType >= ItemType::PlaceholderItem && itemType < ItemType::EndOfList;
    // Kind 5 reads entry 6, "PlaneMachineItem". `EndOfList` itself and other numbers out of range
    // read entry 0, "PlaceholderItem".
    return Names[isListed ? itemType + 1 : 0];
}
