#pragma once

#include "app/scopes/ServiceScope.h"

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

    /// Makes an item without a place; a group record is drawn first. None, with a log line, for a kind without
    /// resources.
    virtual ItemBase* CreateItem(const Data::Level::ItemData& itemData);
    /// With a position (in the grid's container) the item starts there and falls into the cell.
    ItemBase* CreateItemInCell(Cell& cell, const Data::Level::ItemData& itemData,
                               std::optional<Vec3> localPosition = {});
    void SetItemToCell(Cell& cell, ItemBase& item, std::optional<Vec3> localPosition = {});

    /// What enters a column next, waiting at the fill point. None when the column's list says that nothing does.
    ItemBase* CreateFillItemForColumn(int column);
    /// After the board was built: new items appear at the lower edge of the top panel.
    void SetFillPoint();
    float FillPoint() const { return _fillPoint; }

    /// For the other cells of an item that covers several.
    template <class T> T* CreatePlaceholderItem(GiantItem& masterItem) {
        T* const item = CreatePlaceholderObject()->AddComponent<T>();
        item->Initialize(masterItem);
        return item;
    }
    /// Only to be looked at.
    SceneObject* CreateDummyItemForTutorial(const Data::Level::ItemData& itemData);

protected:
    /// The kind's template from its pool, below the grid's container, initialised.
    ItemBase* CreateItemWithResources(const Data::Level::ItemData& itemData, const std::string& itemName);
    static Data::Level::ItemData DrawGroupItem(int groupId);

    float _fillPoint = 12;

private:
    static SceneObject* CreatePlaceholderObject();
};
