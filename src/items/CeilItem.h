#pragma once

#include "items/ItemBase.h"

/// Covers its cell: takes every hit first and shields what lies below. Never falls.
class CeilItem : public ItemBase {
public:
    static void Describe(Description<CeilItem>& d) { d.Base<ItemBase>(); }

    Cell* LogicalCell() const override { return _logicalCell; }
    void SetLogicalCell(Cell* cell) override;
    Cell* PhysicalCell() const override { return _physicalCell; }
    void SetPhysicalCell(Cell* cell) override;
    ItemLayer GetItemLayer() const override { return ItemLayer::Ceil; }
    void OnItemSetToCell() override;

    /// Called when an item falls into the covered cell.
    virtual void UpdateOnFallBehind() {}
    /// If false, a glove's hit reaches nothing else in this cell.
    virtual bool CanBeExplodedUnderByGlove() const { return true; }

protected:
    void Execute(const ExecuteBy& executeBy) override;

private:
    Cell* _logicalCell = nullptr;
    Cell* _physicalCell = nullptr;
};
