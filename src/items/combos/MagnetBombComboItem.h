#pragma once

#include "items/combos/MagnetItemReplacerComboItem.h"

/// Makes bombs that blast together: what lies beside several of them is hit once by each blast.
class MagnetBombComboItem final : public MagnetItemReplacerComboItem {
public:
    static void Describe(Description<MagnetBombComboItem>& d) { d.Base<MagnetItemReplacerComboItem>(); }
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void OnRecycle() override;

protected:
    int Score() const override { return ItemScoreConstants::MagnetBombComboItem; }
    float WaitBetweenComboTrails() const override { return 0; }
    std::unique_ptr<Trail> MakeTrail(MeshRenderer& ray, Cell& cell) override;

private:
    class MagnetBombComboTrail;
    std::optional<ExecuteBy> _firstExecuteBy, _secondExecuteBy;
};
