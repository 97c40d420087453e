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

/// What enters each column from above: items that were taken off the board in mid-fall, then the level file's own list,
/// then its last record for ever. Once as many items of a goal have come as the goal asks for, random fills stop
/// producing them.
class LevelFillService final : public LevelSessionScoped<LevelFillService> {
public:
    LevelFillService();
    ~LevelFillService() override;
    void Initialize(const Data::Level::LevelData& levelData);
    void Destroy() override;

    Data::Level::ItemData GetFillItemData(int column);
    /// An item of that goal type was created, however it came.
    void DecreaseFillCount(int goalType);
    /// False for cubes and special items.
    static bool ShouldRemoveFromItemGroup(int goalType);

    void ReturnItemsToFill(int column, const std::vector<ItemBase*>& items);
    /// The oldest item waiting for that column, or none.
    ItemBase* GetExceptionalItem(int column);
    /// Off the board for now.
    bool IsWaiting(const ItemBase& item) const;
    /// Column by column; each column's endless record comes last.
    std::vector<const Data::Level::ItemData*> GetPredefinedItems() const;

private:
    std::vector<std::deque<Data::Level::ItemData>> _fillData;
    std::map<int, int> _availableFillCounts;  // by goal type: how many more may come by random fill
    std::vector<std::deque<Remembered<ItemBase>>> _exceptionalItems;  // a bomb may go off while it waits
};
