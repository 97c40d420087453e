#include "board/fall/LevelFillService.h"

#include "board/Level.h"
#include "board/goals/GoalType.h"
#include "items/ItemBase.h"
#include "items/ItemGroupManager.h"
#include "protocol/level/LevelData.pb.h"

using Data::Level::ItemData;

static constexpr Vec2 OffScreen{100, 100};

LevelFillService::LevelFillService() = default;
LevelFillService::~LevelFillService() = default;

void LevelFillService::Initialize(const Data::Level::LevelData& levelData) {
    _fillData.clear();
    _availableFillCounts.clear();
    _exceptionalItems.assign(size_t(levelData.columndata_size()), {});
    for (const auto& goal : levelData.goaldata()) _availableFillCounts[goal.goaltype()] = goal.amount();
    for (const auto& column : levelData.columndata()) {
        auto& fills = _fillData.emplace_back();
        for (const ItemData& record : column.predefinedfillcolumndata()) {
            if (record.itemtype() == ItemType::PlaceholderItem) continue;
            fills.push_back(record);
            if (const auto count = _availableFillCounts.find(GoalTypeExtensions::ToGoalType(record));
                count != _availableFillCounts.end())
                --count->second;
        }
        fills.push_back(column.autofillcolumndata());
    }
}

ItemData LevelFillService::GetFillItemData(int column) {
    auto& fills = _fillData[size_t(column)];
    if (fills.size() == 1) return fills.front();
    ItemData record = std::move(fills.front());
    fills.pop_front();
    // A predefined item is already counted, and creating it decrements the count again, so add one back.
    if (const auto count = _availableFillCounts.find(GoalTypeExtensions::ToGoalType(record));
        count != _availableFillCounts.end())
        ++count->second;
    return record;
}

bool LevelFillService::HasFillItem(int column) const {
    const auto& waiting = _exceptionalItems[size_t(column)];
    return _fillData[size_t(column)].front().itemtype() != ItemType::PlaceholderItem ||
           std::any_of(waiting.begin(), waiting.end(), [](const auto& item) { return item.Get() != nullptr; });
}

bool LevelFillService::ShouldRemoveFromItemGroup(int goalType) {
    const int itemType = GoalTypeExtensions::ToItemType(goalType);
    return itemType != ItemType::CubeItem && !ItemTypeExtensions::IsSpecialItem(itemType);
}

void LevelFillService::DecreaseFillCount(int goalType) {
    const auto count = _availableFillCounts.find(goalType);
    if (count == _availableFillCounts.end() || --count->second >= 1) return;
    if (ShouldRemoveFromItemGroup(goalType)) Level::Instance().ItemGroupManager->RemoveFromAllItemGroups(goalType);
    _availableFillCounts.erase(count);
}

void LevelFillService::ReturnItemsToFill(int column, const std::vector<ItemBase*>& items) {
    if (items.empty()) return;
    auto& waiting = _exceptionalItems[size_t(column)];
    for (ItemBase* const item : items) {
        item->OnMoveToExceptionalItemList();
        item->Object()->SetPosition(OffScreen);
        waiting.push_back(item);
    }
}

ItemBase* LevelFillService::GetExceptionalItem(int column) {
    auto& waiting = _exceptionalItems[size_t(column)];
    while (!waiting.empty()) {
        ItemBase* const item = waiting.front().Get();
        waiting.pop_front();
        if (!item) continue;
        item->OnPopFromExceptionalItemList();
        return item;
    }
    return nullptr;
}

bool LevelFillService::IsWaiting(const ItemBase& item) const {
    return std::any_of(_exceptionalItems.begin(), _exceptionalItems.end(), [&](const auto& waiting) {
        return std::any_of(waiting.begin(), waiting.end(),
                           [&](const Remembered<ItemBase>& one) { return one.Get() == &item; });
    });
}

std::vector<const ItemData*> LevelFillService::GetPredefinedItems() const {
    std::vector<const ItemData*> records;
    for (const auto& fills : _fillData)
        for (const ItemData& record : fills) records.push_back(&record);
    return records;
}

void LevelFillService::Destroy() {
    for (const auto& waiting : std::exchange(_exceptionalItems, {}))
        for (const Remembered<ItemBase>& one : waiting)
            if (ItemBase* const item = one.Get()) item->DestroyItem();
}
