/*
 * Gives callers a layer and an order for an item, a cell or a fixed part of the scene. The size of
 * a row's band is chosen when the service is constructed, and the orders counted in rows scale
 * with it, while the constants below stay the same for both sizes.
 */
#pragma once

#include "app/scopes/ServiceScope.h"
#include "app/ui/Sorting.h"
#include "app/util/Direction.h"

class ItemBase;
class SpecialItem;

/// Decides where everything on the board is drawn. Each row has a band of `ColumnSize` orders above the row below it.
class SortingService final : public GamePlayScoped<SortingService> {
public:
    // Must stay below the smaller row size of 100, or a cage would reach the band of the row
    // above.
    static constexpr int CageItemOffset = 50;
    // Column shifts are subtracted from this, so they stay positive for columns 0 to 8.
    static constexpr int RowMaxCellCount = 9;
    // Leaves three empty bands under row 0, which starts at 3000 or 300.
    static constexpr int ColumnOffset = 3;
    static constexpr int PlaneParticleLayerCreationSorting = 21502;
    static constexpr int MagnetParticleLayerSorting = 19102;
    static constexpr int BubbleItemSpriteCount = 2;
    static constexpr int ColumnSizeDefault = 1000, ColumnSizeLarge = 100;
    static constexpr int SpecialItemCreationOffset = 500;
    static constexpr int HintedSpecialItem = 14100;
    static constexpr int CollectingOrderInterval = 100;
    static constexpr int MaxCollectingCount = 20;
    static constexpr int MinCollectingOrder = 100;
    // Equals `MinCollectingOrder` plus `MaxCollectingCount` intervals: 100 + 20 * 100.
    static constexpr int StartCollectingOrder = 2100;

    SortingService();

    // Must be declared before the other members, as their initial values are computed from it.
    const int ColumnSize;
    const int IvyItemShadowOffset;

    Sorting GetSorting(ItemBase& item) const;
    Sorting GetSortingForBubble(ItemBase& item) const;
    Sorting GetSortingForReversedOrder(ItemBase& item) const;
    Sorting GetSortingForSpecialItemCreationAnimation(SpecialItem& specialItem) const;
    Sorting GetSortingForHintedSpecialItem() const;
    /// Returns a sorting below all running collect animations.
    Sorting GetSortingForCollection() const;
    Sorting GetSortingForShuffleColorChangeAnimation(ItemBase& item) const;
    Sorting GetSortingForSpecialItemCollectionAnimation() const;
    Sorting GetSortingForGloveItemCollectAnimation() const;
    Sorting GetSortingForBackground() const;
    Sorting GetSortingForInGameBooster(bool overUi) const;
    Sorting GetSortingForOverlay() const;
    Sorting GetSortingForBorder() const;
    Sorting GetSortingForUpperCell(ItemBase& item) const;
    Sorting GetSortingForTutorialHighlight(int offset = 0) const;
    Sorting GetSortingForIceSpread(ItemBase& item) const;
    Sorting GetSortingForBubbleSpread(GridPoint cell) const;
    Sorting GetSortingForIvySpread(GridPoint cell) const;
    Sorting GetSortingForLargeLevelReversedOrder(GridPoint cell) const;
    Sorting GetSortingForLargeLevelOrder(GridPoint cell) const;
    Sorting GetSortingForGameplayBirdhouse() const;

private:
    /// Takes a row or an item's visual order.
    int BaseOrder(int row) const { return ColumnSize * (row + ColumnOffset); }

    // Equal to the base order of row 12, as 12 + `ColumnOffset` is 15.
    const int _subItemLayerStart;
    const int _reverseLayerStart;
};
