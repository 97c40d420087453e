/*
 * Declares a magnet replacer combo that overrides execution as well as the trail, because its use
 * is also counted as a plane machine use.
 */
#pragma once

#include "items/combos/MagnetItemReplacerComboItem.h"

/// Makes plane machines that launch one magnet missile each.
class PlaneMachineMagnetComboItem final : public MagnetItemReplacerComboItem {
public:
    static void Describe(Description<PlaneMachineMagnetComboItem>& d) { d.Base<MagnetItemReplacerComboItem>(); }

protected:
    int Score() const override { return ItemScoreConstants::PlaneMachineMagnetComboItem; }
    void Execute(const ExecuteBy& executeBy) override;
    std::unique_ptr<Trail> MakeTrail(MeshRenderer& ray, Cell& cell) override;

private:
    // Defined in the source file, which keeps the item record out of this header.
    class MagnetPlaneComboTrail;
};
