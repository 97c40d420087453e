/*
 * Translates between items, cube colours and goal types. Cubes are handled by arithmetic on their
 * colour, and other items by a search of one table that serves both directions. An input without a
 * partner gives `None` or `PlaceholderItem`, so callers must expect those values. The lookup of a
 * source goal is a separate fixed list.
 */
#include "board/goals/GoalType.h"

#include "items/ItemType.h"
#include "protocol/level/ItemData.pb.h"

namespace {

// An item type or goal listed twice would be found only at its first entry, since the searches
// stop there. Cubes are absent because their one item type stands for six goals.
constexpr std::pair<int, int> ItemsWithGoals[] = {
    {ItemType::RocketItem, GoalType::RocketGoal},
    {ItemType::BombItem, GoalType::BombGoal},
    {ItemType::MagnetItem, GoalType::MagnetGoal},
    {ItemType::PlaneMachineItem, GoalType::PlaneGoal},
    {ItemType::BalloonItem, GoalType::BalloonGoal},
    {ItemType::CrateItem, GoalType::CrateGoal},
    {ItemType::BubbleItem, GoalType::BubbleGoal},
    {ItemType::BirdItem, GoalType::BirdGoal},
    {ItemType::PopcornItem, GoalType::PopcornGoal},
    {ItemType::LanternItem, GoalType::LanternGoal},
    {ItemType::CanTossItem, GoalType::CanTossGoal},
    {ItemType::ColorBalloonItem, GoalType::ColorBalloonGoal},
    {ItemType::GnomeItem, GoalType::GnomeGoal},
    {ItemType::ColorCrateItem, GoalType::ColorCrateGoal},
    {ItemType::PomegranateItem, GoalType::PomegranateGoal},
    {ItemType::IceItem, GoalType::IceGoal},
    {ItemType::PopsicleItem, GoalType::PopsicleGoal},
    {ItemType::FlowerItem, GoalType::FlowerGoal},
    {ItemType::IvyItem, GoalType::IvyGoal},
    {ItemType::GiantGnomeItem, GoalType::GiantGnomeGoal},
    {ItemType::LogItem, GoalType::LogGoal},
    {ItemType::JarItem, GoalType::JarGoal},
    {ItemType::StoneItem, GoalType::StoneGoal},
    {ItemType::PiggyItem, GoalType::PiggyGoal},
    {ItemType::BillboardItem, GoalType::BillboardGoal},
    {ItemType::SoapItem, GoalType::SoapGoal},
    {ItemType::BirdHouseItem, GoalType::BirdHouseGoal},
    {ItemType::WallItem, GoalType::WallGoal},
    {ItemType::OysterItem, GoalType::OysterGoal},
    {ItemType::IvyBasketItem, GoalType::IvyBasketGoal},
    {ItemType::MailboxItem, GoalType::MailboxGoal},
    {ItemType::ChainItem, GoalType::ChainGoal},
    {ItemType::GloveItem, GoalType::GloveGoal},
    {ItemType::TotemItem, GoalType::TotemGoal},
    {ItemType::GiantKeyItem, GoalType::KeyGoal},
    {ItemType::CoinItem, GoalType::CoinGoal},
};
// `YellowCubeGoal` is 10, so a colour two places after yellow becomes 12, `BlueCubeGoal`. Both
// enums must keep the colours consecutive and in the same order.
constexpr int FromColorToGoal = GoalType::YellowCubeGoal - int(MatchType::Yellow);
// Relies on the six cube goals being consecutive, 10 to 15. `ColorCrateGoal`, 16, is already
// outside.
constexpr bool IsCubeGoal(int goalType) {
    return goalType >= GoalType::YellowCubeGoal && goalType <= GoalType::OrangeCubeGoal;
}

}  // namespace

int GoalTypeExtensions::ToGoalType(const Data::Level::ItemData& itemData) {
    // The item type alone can't tell which cube goal is meant, so the colour decides. A colour
    // outside yellow to orange gives `None`.
    if (itemData.itemtype() == ItemType::CubeItem) return ToGoalType(MatchType(itemData.color()));
    for (const auto& [itemType, goalType] : ItemsWithGoals)
        if (itemType == itemData.itemtype()) return goalType;
    return GoalType::None;
}

int GoalTypeExtensions::ToGoalType(MatchType matchType) {
    return matchType >= MatchType::Yellow && matchType <= MatchType::Orange ? int(matchType) + FromColorToGoal
                                                                            : int(GoalType::None);
}

// The colour is lost here, as all six cube goals give `CubeItem`. `ToMatchType` recovers it.
int GoalTypeExtensions::ToItemType(int goalType) {
    if (IsCubeGoal(goalType)) return ItemType::CubeItem;
    for (const auto& [itemType, itsGoal] : ItemsWithGoals)
        if (itsGoal == goalType) return itemType;
    return ItemType::PlaceholderItem;
}

MatchType GoalTypeExtensions::ToMatchType(int goalType) {
    // The range is checked first because subtracting the offset from another goal would give a
    // number that is no cube colour.
    return IsCubeGoal(goalType) ? MatchType(goalType - FromColorToGoal) : MatchType::None;
}

int GoalTypeExtensions::ToSourceGoal(int goalType) {
    switch (goalType) {
        case GoalType::BubbleGoal: return GoalType::SoapGoal;
        case GoalType::BirdGoal: return GoalType::BirdHouseGoal;
        case GoalType::IvyGoal: return GoalType::IvyBasketGoal;
        default: return GoalType::None;
    }
}
