/*
 * Works out the layer and order for drawing items, effects and scenery. Most board orders start
 * from `BaseOrder`, the band of a row, and add small offsets within it. `GetSorting` is the
 * general entry: it looks at the item's type and state and hands special cases to the other
 * getters. Results are computed from the state at the time of the call and not stored, so a caller
 * must ask again when an item starts being hinted, collected or removed.
 */
#include "board/grid/SortingService.h"

#include "board/Level.h"
#include "board/grid/Cell.h"
#include "board/loading/LevelDataService.h"
#include "items/collect/BaseCollectAnimation.h"
#include "items/obstacles/generators/PopcornItem.h"
#include "items/specials/SpecialItem.h"
#include "protocol/level/LevelData.pb.h"

using Layers = SortingLayerUtils;

// The level size is read once, here. The default row size of 1000 puts the two starts at 15000 and
// 14000, the large level size of 100 at 1500 and 1400.
SortingService::SortingService()
    : ColumnSize(LevelDataService::Instance().LargeLevel ? ColumnSizeLarge : ColumnSizeDefault),
      IvyItemShadowOffset(ColumnSize),
      _subItemLayerStart(15 * ColumnSize),
      _reverseLayerStart(14 * ColumnSize) {}

Sorting SortingService::GetSorting(ItemBase& item) const {
    // For visual order 4 this is 1000 * (4 + 3) = 7000, or 700 in a large level.
    const Sorting normal{Layers::GameplayLayerId, BaseOrder(item.GetVisualOrder())};
    const Sorting behindTrails{Layers::ParticleLayerId, MagnetParticleLayerSorting};
    switch (item.ItemType) {
        case ItemType::MagnetItem:
            // A magnet that stays on the board is treated like the other special items below.
            if (item.WillBeRemoved()) return behindTrails;
            [[fallthrough]];
        case ItemType::RocketItem:
        case ItemType::BombItem:
        case ItemType::PlaneMachineItem: {
            auto* const special = dynamic_cast<SpecialItem*>(&item);
            // Creation is checked before the hint, so an item that is both keeps its creation
            // sorting.
            if (special && special->IsInCreation) return GetSortingForSpecialItemCreationAnimation(*special);
            return special && special->IsHinted ? GetSortingForHintedSpecialItem() : normal;
        }
        case ItemType::DoubleBombComboItem: return {Layers::GameplayCellLayerId, _subItemLayerStart + 2};
        case ItemType::MagnetRocketComboItem:
        case ItemType::MagnetBombComboItem:
        case ItemType::PlaneMachineMagnetComboItem: return item.WillBeRemoved() ? behindTrails : normal;
        case ItemType::BubbleItem: return GetSortingForBubble(item);
        case ItemType::PopcornItem: {
            const auto* const popcorn = dynamic_cast<PopcornItem*>(&item);
            return popcorn && popcorn->IsCollecting ? GetSortingForReversedOrder(item) : normal;
        }
        // Stays inside the row's band: 7050 for visual order 4, below the next row at 8000.
        case ItemType::CageItem: return {normal.LayerId, normal.Order + CageItemOffset};
        case ItemType::PomegranateItem:
        case ItemType::OysterItem: return item.ParentItem() ? normal : GetSortingForReversedOrder(item);
        case ItemType::IvyItem:
        case ItemType::ChainItem: {
            const Sorting bubble = GetSortingForBubble(item);
            // One above a bubble in the same cell, yet below the bubble of the left neighbour. In
            // columns 3 and 2 the bubble shifts are 12 and 14, so this one gets 13.
            return {bubble.LayerId, bubble.Order + 1};
        }
        case ItemType::CannonItem: return item.IsTutorialItem ? normal : GetSortingForReversedOrder(item);
        default: return normal;
    }
}

/// For bubbles and similar covers: keeps both sprites of each above those of its right neighbour.
static int ColumnShift(int column) {
    // Falls by 2 for each column: 18 for column 0 and 2 for column 8.
    return SortingService::BubbleItemSpriteCount * (SortingService::RowMaxCellCount - column);
}

Sorting SortingService::GetSortingForBubble(ItemBase& item) const {
    const Cell* const cell = item.LogicalCell();
    // An item without a cell is sorted as if it were in column 0.
    return {Layers::GameplayCellLayerId, BaseOrder(item.GetVisualOrder()) + ColumnShift(cell ? cell->Coordinate.x : 0)};
}
Sorting SortingService::GetSortingForBubbleSpread(GridPoint cell) const {
    return {Layers::GameplayCellLayerId, BaseOrder(cell.y) + ColumnShift(cell.x)};
}
Sorting SortingService::GetSortingForIvySpread(GridPoint cell) const {
    return {Layers::GameplayCellLayerId, BaseOrder(cell.y) + RowMaxCellCount - cell.x};
}

Sorting SortingService::GetSortingForReversedOrder(ItemBase& item) const {
    // Lower rows come out in front: with the default size, visual order 2 gives 14000 + 1000 * 10
    // = 24000 and 3 gives 23000.
    return {Layers::GameplayLayerId, _reverseLayerStart + ColumnSize * (12 - item.GetVisualOrder())};
}

Sorting SortingService::GetSortingForSpecialItemCreationAnimation(SpecialItem& specialItem) const {
    switch (specialItem.PopulateType) {
        case PopulateType::PrelevelSelection: return {Layers::UiLayerId, SpecialItemCreationOffset};
        case PopulateType::EGO: return {Layers::ParticleLayerId, SpecialItemCreationOffset};
        case PopulateType::DirectorsFavor: {
            const SceneObject* const parent = specialItem.Object()->Parent();
            // The parent's height is cut to a whole number, so 7.8 gives order 507. Without a
            // parent it is 500.
            return {Layers::UiLayerId, SpecialItemCreationOffset + (parent ? int(parent->Position().y) : 0)};
        }
        default: return {Layers::GameplayCellLayerId, SpecialItemCreationOffset};
    }
}
Sorting SortingService::GetSortingForHintedSpecialItem() const { return {Layers::GameplayLayerId, HintedSpecialItem}; }

Sorting SortingService::GetSortingForCollection() const {
    // Starting from this value also covers the empty list, which gives 2100 - 100 = 2000.
    int lowest = StartCollectingOrder;
    for (const auto& animation : Level::Instance().CollectAnimationList)
        lowest = std::min(lowest, animation->SortingOrder);
    const int order = (lowest - CollectingOrderInterval) % StartCollectingOrder;
    // A remainder keeps its sign in C++, so a lowest order of 0 gives -100, which wraps round to
    // 2000. The result stays below `StartCollectingOrder`.
    return {Layers::UiLayerId, order < 0 ? order + StartCollectingOrder : order};
}

Sorting SortingService::GetSortingForShuffleColorChangeAnimation(ItemBase& item) const {
    const Sorting sorting = GetSorting(item);
    // Directly behind the item itself, whatever its type and state.
    return {sorting.LayerId, sorting.Order - 1};
}
Sorting SortingService::GetSortingForSpecialItemCollectionAnimation() const {
    // One below the double bomb combo, which uses the same layer.
    return {Layers::GameplayCellLayerId, _subItemLayerStart + 1};
}
Sorting SortingService::GetSortingForGloveItemCollectAnimation() const {
    // In front of everything sorted by `GetSortingForCollection`, whose orders on this layer stay
    // below this value.
    return {Layers::UiLayerId, StartCollectingOrder};
}
Sorting SortingService::GetSortingForBackground() const { return {Layers::BackgroundLayerId, 1}; }
Sorting SortingService::GetSortingForBorder() const { return {Layers::BackgroundLayerId, 51}; }
Sorting SortingService::GetSortingForInGameBooster(bool overUi) const { return {Layers::UiLayerId, overUi ? 2005 : 5}; }
Sorting SortingService::GetSortingForOverlay() const { return {Layers::DialogLayerId, -1}; }
Sorting SortingService::GetSortingForUpperCell(ItemBase& item) const {
    // Raises an item by a full row, so one with visual order 4 gets the 8000 of order 5. An item
    // inside a parent keeps its own row.
    return {Layers::GameplayLayerId, BaseOrder(item.GetVisualOrder()) + (item.ParentItem() ? 0 : ColumnSize)};
}
Sorting SortingService::GetSortingForTutorialHighlight(int offset) const {
    return {Layers::TutorialLayerId, 15500 + offset};
}
Sorting SortingService::GetSortingForIceSpread(ItemBase& item) const {
    return {Layers::GameplayLayerId, BaseOrder(item.GetVisualOrder()) + 1};
}

Sorting SortingService::GetSortingForLargeLevelReversedOrder(GridPoint cell) const {
    const auto& level = LevelDataService::Instance().SelectedLevelData();
    // Counts down from the level's height instead of the fixed 12. With 12 rows and a row size of
    // 100, row 2 gives 1400 + 100 * 10 = 2400. Without level data the height counts as 0.
    return {Layers::GameplayLayerId, _reverseLayerStart + ColumnSize * ((level ? level->height() : 0) - cell.y)};
}
Sorting SortingService::GetSortingForLargeLevelOrder(GridPoint cell) const {
    const auto& level = LevelDataService::Instance().SelectedLevelData();
    // Cells further left come out in front within their row: with 9 columns and a row size of 100,
    // cell (2, 4) gives 700 + 9 - 2 = 707.
    return {Layers::GameplayLayerId, BaseOrder(cell.y) + (level ? level->width() : 0) - cell.x};
}
Sorting SortingService::GetSortingForGameplayBirdhouse() const {
    // Gives 23766 with the default row size and 31866 in a large level.
    return {Layers::GameplayLayerId, 32766 - 9 * ColumnSize};
}
