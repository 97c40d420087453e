#pragma once

#include "app/util/Direction.h"
#include "items/ItemBase.h"

class PlaceholderItem;

/// An item that covers several cells. It stands on its anchor cell; each other cell holds a placeholder that forwards
/// hits and questions to it, so a wave that reaches several of its cells hits it once.
class GiantItem : public ItemBase {
public:
    static void Describe(Description<GiantItem>& d) { d.Base<ItemBase>(); }

    /// Also creates the placeholders, so the item's shape must be set before.
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void SetLogicalCell(Cell* cell) override;
    void SetLocalPosition(Vec3 position) override;
    void Remove() override;
    void DestroyItem() override;

    /// Runs the hit without the hit test.
    void TriggerExecute(const ExecuteBy& executeBy) { Execute(executeBy); }
    /// The number of columns, from the anchor cell to the right, that must be empty below before the item may fall.
    virtual int GetLengthX() const = 0;

    bool CanBeInsideCellItem(int itemType) const override { return !ItemTypeExtensions::IsSpreadingCover(itemType); }
    void ResetPlaneMachineHit() override { _incomingMissiles.clear(); }
    bool PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem* missile) override;
    bool PlaneMachineFinalHitCheck(::PlanePriorityData& cellData) override;

protected:
    std::unique_ptr<::ItemFall> InitializeItemFall() override;
    virtual void CreatePlaceholderItems() = 0;
    virtual PlaceholderItem* CreatePlaceholderItem();
    /// The cell of placeholder `index`, relative to the anchor cell.
    virtual GridPoint PlaceholderOffset(int index) const = 0;

    std::vector<Ref<PlaceholderItem>> _placeholderItems;

private:
    std::unordered_set<const PlaneMissileSubItem*> _incomingMissiles;
};

/// Covers a rectangle whose bottom left cell is the anchor.
class RectangularGiantItem : public GiantItem {
public:
    static void Describe(Description<RectangularGiantItem>& d) { d.Base<GiantItem>(); }

    using GiantItem::Initialize;
    /// `size` is in columns and rows.
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources,
                    GridPoint size);
    GridPoint Size() const { return _size; }
    int GetLengthX() const override { return _size.x; }

protected:
    void CreatePlaceholderItems() override;
    GridPoint PlaceholderOffset(int index) const override { return {(index + 1) / _size.y, (index + 1) % _size.y}; }

private:
    GridPoint _size{1, 1};
};

/// Covers a straight line of cells that starts at the anchor.
class DirectionalGiantItem : public GiantItem {
public:
    static void Describe(Description<DirectionalGiantItem>& d) { d.Base<GiantItem>(); }

    using GiantItem::Initialize;
    /// `length` does not count the anchor cell.
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources,
                    ::Direction direction, int length);
    ::Direction Direction() const { return _direction; }
    int Length() const { return _length; }
    virtual int GetCurrentLength() const { return _length; }
    int GetLengthX() const override { return DirectionExtensions::IsHorizontal(_direction) ? GetCurrentLength() : 1; }

protected:
    void CreatePlaceholderItems() override;
    GridPoint PlaceholderOffset(int index) const override;

private:
    ::Direction _direction = ::Direction::None;
    int _length = 0;
};
