#pragma once

#include <array>

#include "items/ItemBase.h"
#include "items/obstacles/groups/GroupShape.h"

/// One cell of an obstacle that is drawn as one object and breaks as a whole. The cell shows four quarter tiles, chosen
/// by its neighbours, and a picture of its own state on top.
class GroupedItem : public ItemBase {
public:
    static constexpr int Unreached = 1000;

    static void Describe(Description<GroupedItem>& d);

    /// The item group id from the level file.
    virtual int GroupId() const = 0;

    void OnItemSetToCell() override;
    void ChangeSorting(::Sorting sorting) override;
    bool CanFall() const override { return false; }
    bool CanBeInsideCellItem(int itemType) const override { return !ItemTypeExtensions::IsSpreadingCover(itemType); }
    void PlayWrongMoveAnimation() override {}

    int ExplosionOrder = Unreached;  // steps through the group from the cell that was hit

protected:
    static constexpr int TileOrder = 3, LayerSpriteOrder = 28;

    /// True for the hit that the group's own explosion sends to each cell.
    static bool IsGroupExplosion(const ExecuteBy& executeBy);
    virtual void SetSprite(SpriteRenderer& tile, const GroupShape::Quarter& quarter) = 0;
    /// An inner corner also covers the neighbours' quarters, and is drawn this many orders above them.
    virtual int InnerCornerSortingOffset() const = 0;
    void ShowSprite(SpriteRenderer& renderer, int index) const;

    Ref<SpriteRenderer> _layerSprite;
    std::vector<Ref<SpriteRenderer>> _tiles;  // clockwise from the top left

private:
    std::array<int, 4> _cornerSortingOffsets{};
};
