#include "level_text/ItemKinds.h"

#include <algorithm>

#include "board/goals/GoalType.h"
#include "protocol/level/ItemData.pb.h"
#include "tutorials/ItemIntroductionLevels.h"

namespace {

using namespace ItemType;
using enum ItemKind::Trait;

constexpr int Red = int(MatchType::Red), Across = 1, Up = 1, Right = 3;
/// The cage explains itself and has no introduction.
constexpr int FirstLevelWithCages = 12;

constexpr ItemKind Kinds[] = {
    {'y', "yellow", CubeItem, 0, 0, 1},
    {'r', "red", CubeItem, 0, 0, 2},
    {'b', "blue", CubeItem, 0, 0, 3},
    {'g', "green", CubeItem, 0, 0, 4},
    {'p', "purple", CubeItem, 0, 0, 5},
    {'o', "orange", CubeItem, 0, 0, 6},
    {'R', "rocket", RocketItem},
    {'H', "rocket", RocketItem, 0, 0, 0, Across},
    {'B', "bomb", BombItem},
    {'M', "magnet", MagnetItem, Colored, 0, Red},
    {'P', "plane", PlaneMachineItem},
    {'a', "balloon", BalloonItem},
    {'A', "colour-balloon", ColorBalloonItem, Colored, 0, Red},
    {'c', "crate", CrateItem, Fixed},
    {'C', "colour-crate", ColorCrateItem, Fixed | Colored, 0, Red},
    {'d', "bird", BirdItem, Sinks},
    {'D', "bird-house", BirdHouseItem, Fixed | Large, 5},
    {'e', "popcorn", PopcornItem, Fixed},
    {'E', "popsicle", PopsicleItem, Fixed | Large | Colored | GoalByLayer, 0, Red},
    {'f', "flower", FlowerItem},
    {'G', "gnome", GnomeItem},
    {'h', "ivy-basket", IvyBasketItem, Fixed},
    {'i', "ice", IceItem, Fixed},
    {'j', "jar", JarItem},
    {'k', "cage", CageItem, Fixed},
    {'K', "key", GiantKeyItem, Tall | Sinks},
    {'l', "lantern", LanternItem},
    {'L', "log", LogItem, Fixed | Directed, 2, 0, Right},
    {'m', "mailbox", MailboxItem},
    {'n', "cannon", CannonItem, Fixed | Directed, 0, 0, Right},
    {'N', "giant-gnome", GiantGnomeItem, Fixed | Large, 4},
    {'O', "oyster", OysterItem, 0, 4},
    {'q', "pomegranate", PomegranateItem, 0, 3},
    {'s', "soap", SoapItem},
    {'S', "stone", StoneItem, Fixed | Joined, 5},
    {'t', "can", CanTossItem, Fixed | Large | GoalByLayer, 9},
    {'T', "totem", TotemItem, Tall | Sinks},
    {'u', "piggy", PiggyItem},
    {'U', "bubble", BubbleItem, OnFloor},
    {'v', "ivy", IvyItem, OnTop},
    {'V', "glove", GloveItem, Fixed | Colored | Directed, 10, Red, Up},
    {'w', "billboard", BillboardItem, Fixed | Joined, 2},
    {'W', "wall", WallItem, Fixed | Colored | Joined | OnTop, 10, Red},
    {'x', "chain", ChainItem, OnTop},
    {'$', "coin", CoinItem},
    {'?', "invisible", InvisibleItem, Fixed},
};

template <class Predicate> const ItemKind* Find(const Predicate& fits) {
    const ItemKind* const found = std::find_if(std::begin(Kinds), std::end(Kinds), fits);
    return found == std::end(Kinds) ? nullptr : found;
}

}  // namespace

int ItemKind::GoalType() const {
    Data::Level::ItemData record;
    record.set_itemtype(itemType);
    record.set_color(color);
    return GoalTypeExtensions::ToGoalType(record);
}

int ItemKind::FirstLevel() const {
    for (const auto& introduction : ItemIntroductionLevels::All)
        if (introduction.itemType == itemType) return introduction.levelNo;
    return itemType == CageItem ? FirstLevelWithCages : 1;
}

std::span<const ItemKind> ItemKinds::All() { return Kinds; }

const ItemKind* ItemKinds::WithLetter(char letter) {
    return Find([&](const ItemKind& kind) { return kind.letter == letter; });
}

const ItemKind* ItemKinds::WithName(std::string_view name) {
    return Find([&](const ItemKind& kind) { return kind.name == name; });
}

const ItemKind* ItemKinds::WithType(int itemType, int color) {
    return Find([&](const ItemKind& kind) {
        return kind.itemType == itemType && (itemType != CubeItem || kind.color == color);
    });
}

const ItemKind* ItemKinds::WithGoal(int goalType) {
    return WithType(GoalTypeExtensions::ToItemType(goalType), int(GoalTypeExtensions::ToMatchType(goalType)));
}
