#include "items/obstacles/groups/GroupedItem.h"

#include "app/resources/ItemResourcesObject.h"
#include "board/grid/SortingService.h"
#include "engine/render/SpriteRenderer.h"

void GroupedItem::Describe(Description<GroupedItem>& d) {
    d.Base<ItemBase>();
    FIELDS(_layerSprite, _tiles);
}

bool GroupedItem::IsGroupExplosion(const ExecuteBy& executeBy) {
    return executeBy.ExecuteType == ExecuteType::Self && executeBy.ExecuteClass == ExecuteClass::Automated;
}

void GroupedItem::ShowSprite(SpriteRenderer& renderer, int index) const {
    renderer.SetSprite(_resources->GetSprite(index));
}

void GroupedItem::OnItemSetToCell() {
    const GroupShape shape(*this, GroupId());
    for (size_t i = 0; i < _tiles.size(); ++i) {
        const GroupShape::Quarter quarter = shape.GetQuarter(int(i));
        SetSprite(*_tiles[i], quarter);
        // A lower corner reaches into the row below and must stay behind that row's state pictures.
        if (quarter.IsInnerCorner())
            _cornerSortingOffsets[i] =
                InnerCornerSortingOffset() - (quarter.isLower ? SortingService::Instance().ColumnSize : 0);
    }
    UpdateSorting(true);
}

void GroupedItem::ChangeSorting(::Sorting sorting) {
    ItemBase::ChangeSorting(sorting);
    for (size_t i = 0; i < _tiles.size(); ++i) sorting.ApplyTo(*_tiles[i], TileOrder + _cornerSortingOffsets[i]);
    sorting.ApplyTo(*_layerSprite, LayerSpriteOrder);
}
