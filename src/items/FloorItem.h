#pragma once

#include "items/ItemBase.h"

/// Lies under the main item of its cell and is told when something enters. Never falls.
class FloorItem : public ItemBase {
public:
    static void Describe(Description<FloorItem>& d) { d.Base<ItemBase>(); }

    Event<> OnItemEnterCell;

    Cell* LogicalCell() const override { return _logicalCell; }
    void SetLogicalCell(Cell* cell) override;
    void SetLocalPosition(Vec3 position) override { Object()->SetLocalPosition(position); }
    ItemLayer GetItemLayer() const override { return ItemLayer::Floor; }

    /// A hit that reaches the floor of a cell that is empty or holds a cube.
    void ExecuteEvenCellIsEmpty(const ExecuteBy& executeBy);

private:
    Cell* _logicalCell = nullptr;
};
