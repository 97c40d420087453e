/*
 * Keeps weighted item records and draws a random one from them. Each record goes into one of two
 * lists, depending on whether its goal has a count-of rule when it is added, and the cached total
 * covers the plain list only. A draw joins the plain records with those ruled records whose goal
 * is available just then, so it gathers its candidates and their weight afresh. If that leaves
 * nothing, a single-layer cube is returned instead.
 */
#include "items/ItemGroup.h"

#include "app/log/LogManager.h"
#include "app/random/RandomService.h"
#include "board/goals/GoalType.h"
#include "board/goals/GoalTypeCountService.h"
#include "items/ItemType.h"
#include "protocol/level/ItemRatioData.pb.h"

using Data::Level::ItemData;
using Data::Level::ItemRatioData;

ItemGroup::ItemGroup(std::vector<int> levelColors) : _levelColors(std::move(levelColors)) {}
ItemGroup::~ItemGroup() = default;

void ItemGroup::AddItemRatio(const ItemData& itemData, float ratio) {
    ItemRatioData record;
    *record.mutable_itemdata() = itemData;
    record.set_ratio(ratio);
    // The list is chosen once, here. A rule that appears later doesn't move the record to the
    // other list.
    if (GoalTypeCountService::Instance().GetCountOfRuleAmount(GoalTypeExtensions::ToGoalType(itemData)) >= 1) {
        ItemWithCountOfRuleRatioList.push_back(std::move(record));
        return;
    }
    ItemRatioList.push_back(std::move(record));
    TotalRatio += ratio;
}

void ItemGroup::RemoveItemRatio(int goalType) {
    const auto isGone = [goalType](const ItemRatioData& record) {
        return GoalTypeExtensions::ToGoalType(record.itemdata()) == goalType;
    };
    std::erase_if(ItemWithCountOfRuleRatioList, isGone);
    // Ruled records aren't part of `TotalRatio`, so only a removal from the plain list calls for a
    // new sum.
    if (std::erase_if(ItemRatioList, isGone) > 0) RecalculateTotalRatio();
}

void ItemGroup::RecalculateTotalRatio() {
    TotalRatio = 0;
    for (const ItemRatioData& record : ItemRatioList) TotalRatio += record.ratio();
}

ItemData ItemGroup::GetRandomItemData() {
    std::vector<const ItemRatioData*> candidates;
    for (const ItemRatioData& record : ItemRatioList) candidates.push_back(&record);
    float total = TotalRatio;
    for (const ItemRatioData& record : ItemWithCountOfRuleRatioList) {
        if (!GoalTypeCountService::Instance().IsGoalTypeAvailable(GoalTypeExtensions::ToGoalType(record.itemdata())))
            continue;
        candidates.push_back(&record);
        total += record.ratio();
    }
    if (candidates.empty()) return GetSubstitute();

    // Walks along the weights until the drawn number is used up. With ratios 3, 1 and 2 the total
    // is 6; a draw of 3.5 leaves 0.5 after the first record and -0.5 after the second, which is
    // returned.
    float rest = RandomService::Instance().Random(0.0f, total);
    for (const ItemRatioData* candidate : candidates)
        if (rest -= candidate->ratio(); rest <= 0) return candidate->itemdata();
    // Rounding of the float sums can leave a little of `rest` after the last candidate, which then
    // wins.
    return candidates.back()->itemdata();
}

/// A goal whose fill limit is reached is removed from every group, which may leave a group empty.
ItemData ItemGroup::GetSubstitute() {
    // `std::exchange` sets the flag and returns its old value, so a group warns on its first empty
    // draw only.
    if (!std::exchange(_emptyDrawLogged, true))
        LogManager::LogWarning(LogTag::Level, "An item group has nothing left to draw: cubes come instead.");
    ItemData cube;
    cube.set_itemtype(ItemType::CubeItem);
    cube.set_layercount(1);
    const int colors = int(_levelColors.size());
    // The drawn number is used as an index, so it must stay below `colors`. With no level colours
    // nothing is drawn and the cube is red.
    cube.set_color(colors == 0 ? int(MatchType::Red)
                               : _levelColors[size_t(RandomService::Instance().Random(0, colors))]);
    return cube;
}

// The pointers lead into the two lists, so adding or removing a record can leave them dangling.
// Ruled records are included even while their goal is unavailable.
std::vector<const ItemData*> ItemGroup::GetGroupItems() const {
    std::vector<const ItemData*> items;
    for (const auto* list : {&ItemRatioList, &ItemWithCountOfRuleRatioList})
        for (const ItemRatioData& record : *list) items.push_back(&record.itemdata());
    return items;
}
