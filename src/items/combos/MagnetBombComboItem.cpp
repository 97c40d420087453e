/*
 * Makes the rays of a magnet leave bombs. The base class sends the rays and triggers what they
 * made; this class says what to make and gives each bomb the same pair of ExecuteBy values,
 * created in Initialize.
 */
#include "items/combos/MagnetBombComboItem.h"

#include "items/specials/BombItem.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(MagnetBombComboItem);

class MagnetBombComboItem::MagnetBombComboTrail final : public ComboItemTrail {
public:
    // The trail keeps copies, so it is not affected when OnRecycle clears the combo's own values.
    MagnetBombComboTrail(MagnetBombComboItem& magnet, MeshRenderer& ray, Cell& target)
        : ComboItemTrail(magnet, ray, target, 0),
          _firstExecuteBy(magnet._firstExecuteBy),
          _secondExecuteBy(magnet._secondExecuteBy) {}

private:
    Data::Level::ItemData ItemToMake() const override {
        Data::Level::ItemData record;
        record.set_itemtype(ItemType::BombItem);
        return record;
    }
    void Prepare(SpecialItem& item) const override {
        // The cast relies on ItemToMake asking for a BombItem; the two must change together.
        auto& bomb = static_cast<BombItem&>(item);
        bomb.PredefinedFirstExecuteBy = _firstExecuteBy;
        bomb.PredefinedSecondExecuteBy = _secondExecuteBy;
    }
    const std::optional<ExecuteBy> _firstExecuteBy, _secondExecuteBy;
};

void MagnetBombComboItem::Initialize(const Data::Level::ItemData& itemData,
                                     const Asset<::ItemResourcesObject>& resources) {
    MagnetItemReplacerComboItem::Initialize(itemData, resources);
    // The arguments are equal, yet two objects are needed: one is shared by the first blasts of
    // all the bombs, the other by their second blasts.
    _firstExecuteBy.emplace(ExecuteType::Bomb, ExecuteClass::Booster);
    _secondExecuteBy.emplace(ExecuteType::Bomb, ExecuteClass::Booster);
}

std::unique_ptr<MagnetItem::Trail> MagnetBombComboItem::MakeTrail(MeshRenderer& ray, Cell& cell) {
    return std::make_unique<MagnetBombComboTrail>(*this, ray, cell);
}

void MagnetBombComboItem::OnRecycle() {
    MagnetItemReplacerComboItem::OnRecycle();
    _firstExecuteBy = _secondExecuteBy = std::nullopt;
}
