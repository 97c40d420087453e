/*
 * Turns level data into items and puts them on the board. `CreateItem` settles group items, takes
 * an instance from the pool and updates the goal counts. `CreateItemInCell` then places the result
 * in the layer it belongs to, while `CreateFillItemForColumn` leaves it at the fill point over its
 * column without giving it a cell. `SetFillPoint` has to run before fill items are made, because
 * their height comes from it.
 */
#include "board/loading/ItemBuilder.h"

#include "app/log/LogManager.h"
#include "app/pool/Pooling.h"
#include "app/resources/ResourcesService.h"
#include "app/util/InstanceIdUtil.h"
#include "board/Level.h"
#include "board/fall/BoardEntryMask.h"
#include "board/fall/LevelFillService.h"
#include "board/goals/GoalType.h"
#include "board/goals/GoalTypeCountService.h"
#include "board/grid/Grid.h"
#include "engine/util/Format.h"
#include "items/CeilItem.h"
#include "items/FloorItem.h"
#include "items/InvisibleItem.h"
#include "items/ItemGroupManager.h"
#include "level/GamePlaySceneUI.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/ItemData.pb.h"

using Data::Level::ItemData;

ItemBuilder& ItemBuilder::Instance() {
    if (ItemBuilder* const found = Find()) return *found;
    // The caller gets a reference, so a missing scope can't be reported as null.
    if (!Scope()) throw NoSuchService("no item builder without a level");
    // The first call in a level asks the strategy for its builder and registers it in the scope,
    // where later calls find it.
    return *Scope()->RegisterService<ItemBuilder>(
        std::shared_ptr<ItemBuilder>(LevelStrategyService::Instance().GetItemBuilder()));
}

static SceneObject* GridContainer() { return Level::Instance().Grid->Container.Get(); }

// ---- creating ----

ItemBase* ItemBuilder::CreateItem(const ItemData& itemData) {
    // The drawn data goes through `CreateItem` again, so only the item that comes out of the group
    // is counted.
    if (itemData.itemtype() == ItemType::GroupItem) return CreateItem(DrawGroupItem(itemData.groupid()));
    ItemBase* const item = CreateItemWithResources(itemData, ItemTypeExtensions::ToItemName(itemData.itemtype()));
    // Returns before the counts change, so they include only items that were created.
    if (!item) return nullptr;
    if (item->GoalType != GoalType::None) LevelFillService::Instance().DecreaseFillCount(item->GoalType);
    GoalTypeCountService::Instance().IncreaseGoalType(item->GoalType);
    return item;
}

ItemData ItemBuilder::DrawGroupItem(int groupId) {
    if (ItemGroup* const group = Level::Instance().ItemGroupManager->Find(groupId)) return group->GetRandomItemData();
    LogManager::LogError(LogTag::Level, Format("No item group {0}", groupId));
    // An unknown group is logged, and an empty group supplies the data instead.
    return ItemGroup().GetRandomItemData();
}

ItemBase* ItemBuilder::CreateItemWithResources(const ItemData& itemData, const std::string& itemName) {
    const Asset<ItemResourcesObject>& resources = ResourcesService::Instance().LoadItemType(itemName);
    ItemBase* const source =
        resources && resources->ItemTemplate ? resources->ItemTemplate->GetComponent<ItemBase>() : nullptr;
    if (!source) {
        LogManager::LogError(LogTag::Level, "No resources for " + itemName);
        return nullptr;
    }
    auto* const item = static_cast<ItemBase*>(PoolingExtensions::Spawn(*source, GridContainer()));
    // Layer counts below 1 are raised to 1 on a copy, as the caller's data is const: 0 becomes 1,
    // and 3 is passed on unchanged.
    if (itemData.layercount() >= 1) {
        item->Initialize(itemData, resources);
    } else {
        ItemData withLayer = itemData;
        withLayer.set_layercount(1);
        item->Initialize(withLayer, resources);
    }
    // Set on each spawn, so an instance reused from the pool gets a new id. It isn't assigned yet
    // while `Initialize` runs.
    item->InstanceId = InstanceIdUtil::NextInstanceId();
    return item;
}

ItemBase* ItemBuilder::CreateItemInCell(Cell& cell, const ItemData& itemData, std::optional<Vec3> localPosition) {
    ItemBase* const item = CreateItem(itemData);
    // Without resources there is no item, and the cell stays as it was.
    if (item) SetItemToCell(cell, *item, localPosition);
    return item;
}

ItemBase* ItemBuilder::CreateFillItemForColumn(int column) {
    LevelFillService& fillService = LevelFillService::Instance();
    // An exceptional item goes before the regular fill data. A placeholder in that data means that
    // no item is created, and the caller gets null.
    ItemBase* item = fillService.GetExceptionalItem(column);
    if (!item) {
        const ItemData itemData = fillService.GetFillItemData(column);
        item = itemData.itemtype() == ItemType::PlaceholderItem ? nullptr : CreateItem(itemData);
    }
    if (!item) return nullptr;
    item->SetLocalPosition(Vec3(float(column), _fillPoint, 0));
    // Created with the first fill item and then shared by all columns.
    if (!_entryMask) _entryMask = BoardEntryMask::Create(*Level::Instance().Grid);
    _entryMask->Add(*item, column);
    return item;
}

void ItemBuilder::SetFillPoint() {
    const auto& topPanel = GamePlaySceneUI::Instance().TopPanelController;
    // Converts the panel's world height to the container's units: a fill point of 5 and a
    // container at -4 give 9 plus the offset. Without a panel the earlier value stays.
    if (topPanel) _fillPoint = topPanel->FillPoint() - GridContainer()->Position().y + ItemFillOffset;
}

SceneObject* ItemBuilder::CreatePlaceholderObject() { return CreateObject("PlaceholderItem", GridContainer()); }

SceneObject* ItemBuilder::CreateDummyItemForTutorial(const ItemData& itemData) {
    const Asset<ItemResourcesObject>& resources =
        ResourcesService::Instance().LoadItemType(ItemTypeExtensions::ToItemName(itemData.itemtype()));
    // A plain copy outside the pool that skips `CreateItem`, so the goal and fill counts don't
    // change.
    SceneObject* const object = resources ? Instantiate(resources->ItemTemplate) : nullptr;
    auto* const item = object ? object->GetComponent<ItemBase>() : nullptr;
    // The caller may get null, or an object without an item component.
    if (!item) return object;
    object->SetLocalPosition(Vec3());
    object->SetLocalRotation(0);
    item->InitializeForTutorial(resources);
    item->SetTutorialHighlightSorting();
    item->SetEnabled(false);
    return object;
}

// ---- placing ----

static bool SetCeilItem(Cell& cell, ItemBase& item) {
    if (cell.CeilItem()) return false;
    cell.SetCeilItem(dynamic_cast<CeilItem*>(&item));
    return true;
}

static bool SetMainItem(Cell& cell, ItemBase& item) {
    ItemBase* const present = cell.LogicalItemWithoutCeilItem();
    if (!present) {
        cell.SetLogicalItem(&item);
    } else if (item.ItemType == ItemType::CageItem) {
        present->SetLogicalCell(nullptr);
        // The cage takes over the cell and keeps the former item as its child. `Cell::Clear` and
        // `Cell::Destroy` reach that item only through the cage.
        cell.SetLogicalItem(&item);
        item.SetChildItem(present);
    } else if (auto* const invisible = dynamic_cast<InvisibleItem*>(present)) {
        // An invisible item handles the newcomer itself, and the cell counts as having accepted
        // it.
        invisible->OnSetItemToCellCalledForInvisibleItem(cell, item);
    } else {
        return false;
    }
    return true;
}

void ItemBuilder::SetItemToCell(Cell& cell, ItemBase& item, std::optional<Vec3> localPosition) {
    // A given position is where the item starts before it falls to the cell, so such an item needs
    // an `ItemFall`. Without one it appears directly in its place.
    item.SetLocalPosition(localPosition.value_or(cell.FixedPosition));
    const bool isCeilItem = item.GetItemLayer() == ItemLayer::Ceil;
    bool isTaken = true;
    if (isCeilItem)
        isTaken = SetCeilItem(cell, item);
    else if (item.GetItemLayer() == ItemLayer::Main)
        isTaken = SetMainItem(cell, item);
    else
        cell.SetFloorItem(dynamic_cast<FloorItem*>(&item));
    if (!isTaken) {
        // Can't be null here, since a cell refuses an item only when the same layer is occupied.
        const ItemBase* const present = isCeilItem ? cell.CeilItem() : cell.LogicalItemWithoutCeilItem();
        LogManager::LogWarning(
            LogTag::Level,
            Format(
                "Trying to insert second {0}item on the same cell at ({1}, {2})! Current item type: {3}, new item type: {4}",
                isCeilItem ? "ceil " : "", cell.Coordinate.x, cell.Coordinate.y, present->ItemType, item.ItemType));
    }
    item.OnItemSetToCell();
    // If the cell refused the item, falling would still put it there and push the owner out.
    if (localPosition && isTaken) item.ItemFall->FallTo(cell);
}
