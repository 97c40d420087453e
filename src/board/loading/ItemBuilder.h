#pragma once

#include "app/scopes/ServiceScope.h"

class BoardEntryMask;
class Cell;
class GiantItem;
class ItemBase;
namespace Data::Level {
class ItemData;
}

/// The one way items enter the board. The level's strategy may supply a builder of its own.
class ItemBuilder : public GamePlayScoped<ItemBuilder> {
public:
    static constexpr float ItemFillOffset = 0.5f;

    static ItemBuilder& Instance();

    /// Creates an item without a cell; a group record is first resolved to a random member. Logs and returns null if
    /// the item type has no resources.
    virtual ItemBase* CreateItem(const Data::Level::ItemData& itemData);
    /// With a position (in the grid's container) the item starts there and falls into the cell.
    ItemBase* CreateItemInCell(Cell& cell, const Data::Level::ItemData& itemData,
                               std::optional<Vec3> localPosition = {});
    void SetItemToCell(Cell& cell, ItemBase& item, std::optional<Vec3> localPosition = {});

    /// Creates the column's next item at the fill point. Returns null if the column's list has no item to add.
    ItemBase* CreateFillItemForColumn(int column);
    /// Call after the board is built. New items appear at the lower edge of the top panel.
    void SetFillPoint();
    float FillPoint() const { return _fillPoint; }

    /// Creates a placeholder for one of the extra cells of a giant item.
    template <class T> T* CreatePlaceholderItem(GiantItem& masterItem) {
        T* const item = CreatePlaceholderObject()->AddComponent<T>();
        item->Initialize(masterItem);
        return item;
    }
    /// Creates a purely visual copy of an item.
    SceneObject* CreateDummyItemForTutorial(const Data::Level::ItemData& itemData);

protected:
    /// Spawns the item's template under the grid's container and initializes it.
    ItemBase* CreateItemWithResources(const Data::Level::ItemData& itemData, const std::string& itemName);
    static Data::Level::ItemData DrawGroupItem(int groupId);

    float _fillPoint = 12;

private:
    static SceneObject* CreatePlaceholderObject();

    Ref<BoardEntryMask> _entryMask;  // made with the first fill item
};
