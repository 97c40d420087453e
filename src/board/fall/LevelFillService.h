#pragma once

#include <deque>
#include <map>
#include <vector>

#include "app/pool/Remembered.h"
#include "app/scopes/ServiceScope.h"

class ItemBase;
namespace Data::Level {
class ColumnData;
class GoalData;
class ItemData;
class LevelData;
}  // namespace Data::Level

/// Decides what enters each column from above: first items that were taken off the board in mid-fall, then the level
/// file's list, then its last record forever. Random fills stop producing a goal's items once enough have appeared.
class LevelFillService final : public LevelSessionScoped<LevelFillService> {
public:
    LevelFillService();
    ~LevelFillService() override;
    void Initialize(const Data::Level::LevelData& levelData);
    void Destroy() override;

    Data::Level::ItemData GetFillItemData(int column);
    /// True if another item can enter that column.
    bool HasFillItem(int column) const;
    /// Call whenever an item of that goal type is created, by any means.
    void DecreaseFillCount(int goalType);
    /// Always returns false for cubes and special items.
    static bool ShouldRemoveFromItemGroup(int goalType);

    void ReturnItemsToFill(int column, const std::vector<ItemBase*>& items);
    /// Returns the oldest item waiting to re-enter that column, or null.
    ItemBase* GetExceptionalItem(int column);
    /// True if the item is off the board, waiting to re-enter.
    bool IsWaiting(const ItemBase& item) const;
    /// Column by column; each column's endless record comes last.
    std::vector<const Data::Level::ItemData*> GetPredefinedItems() const;

private:
    std::vector<std::deque<Data::Level::ItemData>> _fillData;
    std::map<int, int> _availableFillCounts;  // by goal type: how many more may come by random fill
    std::vector<std::deque<Remembered<ItemBase>>> _exceptionalItems;  // a bomb may go off while it waits
};
