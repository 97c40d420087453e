/*
 * Turns the magnet replacer into a source of plane machines. The base class asks `MakeTrail` for a
 * trail, and that trail's `ItemToMake` describes the item to create. Executing the combo also
 * records a statistic.
 */
#include "items/combos/PlaneMachineMagnetComboItem.h"

#include "analytics/LevelStatistics.h"
#include "items/specials/PlaneMachineItem.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(PlaneMachineMagnetComboItem);

class PlaneMachineMagnetComboItem::MagnetPlaneComboTrail final : public ComboItemTrail {
public:
    using ComboItemTrail::ComboItemTrail;

private:
    // Type and variation go together: the variation is what selects the magnet missile.
    Data::Level::ItemData ItemToMake() const override {
        Data::Level::ItemData record;
        record.set_itemtype(ItemType::PlaneMachineItem);
        record.set_variation(PlaneMachineItem::MagnetMissile);
        return record;
    }
};

std::unique_ptr<MagnetItem::Trail> PlaneMachineMagnetComboItem::MakeTrail(MeshRenderer& ray, Cell& cell) {
    return std::make_unique<MagnetPlaneComboTrail>(*this, ray, cell, 0);
}

void PlaneMachineMagnetComboItem::Execute(const ExecuteBy& executeBy) {
    // The base does the whole combo; this override just adds the count afterwards.
    MagnetItemReplacerComboItem::Execute(executeBy);
    LevelStatistics::Instance().PlaneMachineUsed(PlaneMachineItemUseType::MagnetItemCombo);
}
