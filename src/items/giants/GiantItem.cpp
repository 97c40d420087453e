/*
 * Keeps an item that covers several cells in step with its placeholders. `Initialize` creates
 * them, and from then on changes of cell and position, removal and destruction are passed on to
 * them, with `PlaceholderOffset` telling where each one belongs. The subclasses supply the shape,
 * so their creation loops and offsets must agree on count and order.
 */
#include "items/giants/GiantItem.h"

#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "items/giants/PlaceholderItem.h"

void GiantItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    CreatePlaceholderItems();
}

std::unique_ptr<::ItemFall> GiantItem::InitializeItemFall() { return std::make_unique<GiantItemFall>(*this); }

PlaceholderItem* GiantItem::CreatePlaceholderItem() {
    return ItemBuilder::Instance().CreatePlaceholderItem<PlaceholderItem>(*this);
}

// A covered cell outside the grid leaves its placeholder without a cell, and a null `cell` does so
// for all of them.
void GiantItem::SetLogicalCell(Cell* cell) {
    ItemBase::SetLogicalCell(cell);
    for (size_t i = 0; i < _placeholderItems.size(); ++i) {
        if (!_placeholderItems[i]) continue;
        const GridPoint covered = cell ? cell->Coordinate + PlaceholderOffset(int(i)) : GridPoint();
        _placeholderItems[i]->SetLogicalCell(cell && cell->Grid.IsInBounds(covered) ? cell->Grid.Item(covered)
                                                                                    : nullptr);
    }
}

void GiantItem::SetLocalPosition(Vec3 position) {
    ItemBase::SetLocalPosition(position);
    for (size_t i = 0; i < _placeholderItems.size(); ++i)
        if (_placeholderItems[i]) _placeholderItems[i]->SetLocalPosition(position + PlaceholderOffset(int(i)).ToVec2());
}

void GiantItem::Remove() {
    // The list is emptied first, so that calls which come back to this item during the removal
    // find no placeholders.
    const auto placeholders = std::exchange(_placeholderItems, {});
    for (auto placeholder = placeholders.rbegin(); placeholder != placeholders.rend(); ++placeholder)
        if (*placeholder) (*placeholder)->Remove();
    ItemBase::Remove();
}

void GiantItem::DestroyItem() {
    // A board that is cleared destroys its items without removing them.
    for (const Ref<PlaceholderItem>& placeholder : std::exchange(_placeholderItems, {})) {
        if (!placeholder) continue;
        // `Remove` is not called on this path, so the placeholder is taken off its cell here.
        placeholder->SetLogicalCell(nullptr);
        placeholder->DestroyItem();
    }
    ItemBase::DestroyItem();
}

bool GiantItem::PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem* missile) {
    // A set, so a missile that asks twice counts once. With three layers, the first two missiles
    // get false and the third gets true.
    _incomingMissiles.insert(missile);
    return int(_incomingMissiles.size()) >= LayerCount();
}

bool GiantItem::PlaneMachineFinalHitCheck(::PlanePriorityData&) {
    return int(_incomingMissiles.size()) >= LayerCount();
}

// ---- rectangles ----

void RectangularGiantItem::Initialize(const Data::Level::ItemData& itemData,
                                      const Asset<::ItemResourcesObject>& resources, GridPoint size) {
    // Set first: with the default size of 1 by 1, the base call would create no placeholders.
    _size = size;
    GiantItem::Initialize(itemData, resources);
}

void RectangularGiantItem::CreatePlaceholderItems() {
    // Starts at 1 because the anchor needs none. A size of 2 by 2 gives three, with offsets (0,
    // 1), (1, 0) and (1, 1): column by column, from the bottom.
    for (int i = 1; i < _size.x * _size.y; ++i) _placeholderItems.push_back(CreatePlaceholderItem());
}

// ---- lines ----

void DirectionalGiantItem::Initialize(const Data::Level::ItemData& itemData,
                                      const Asset<::ItemResourcesObject>& resources, ::Direction direction,
                                      int length) {
    _direction = direction;
    _length = length;
    GiantItem::Initialize(itemData, resources);
}

void DirectionalGiantItem::CreatePlaceholderItems() {
    for (int i = 0; i < _length; ++i) _placeholderItems.push_back(CreatePlaceholderItem());
}

GridPoint DirectionalGiantItem::PlaceholderOffset(int index) const {
    const GridPoint step = DirectionExtensions::GridVector(_direction);
    return {step.x * (index + 1), step.y * (index + 1)};
}
