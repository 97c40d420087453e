#pragma once

#include "app/pool/Remembered.h"
#include "app/util/Direction.h"
#include "items/ItemBase.h"

/// Breaks with any hit, and grows into a neighbouring cell after each move that broke no ice.
class IceItem final : public ItemBase {
public:
    static void Describe(Description<IceItem>& d) { d.Base<ItemBase>(); }

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void OnItemSetToCell() override;
    bool CanFall() const override { return false; }
    void DestroyItem() override;

    /// False while it is caged or covered.
    bool CanSpread() const { return _canSpread; }
    /// Freezes over `targetItem`, which is already off the board and may be null, and destroys it afterwards.
    void PlayCreatedFromSpreadAnimation(Direction direction, ItemBase* targetItem);
    /// The item that is still visible under the freezing ice, or null.
    ItemBase* TargetItem() const { return _targetItem.Get(); }

protected:
    void Execute(const ExecuteBy& executeBy) override;

private:
    void GuardPhysicalCell();
    void DestroyTargetItem();

    bool _canSpread = true;
    Remembered<ItemBase> _targetItem;
    Cell* _registeredPhysicalCell = nullptr;
};
