/*
 * Supplies the score and the trail overrides of a combo that otherwise runs on the shared magnet
 * replacer base.
 */
#pragma once

#include "items/combos/MagnetItemReplacerComboItem.h"

/// Creates rockets, alternately vertical and horizontal.
class MagnetRocketComboItem final : public MagnetItemReplacerComboItem {
public:
    static void Describe(Description<MagnetRocketComboItem>& d) { d.Base<MagnetItemReplacerComboItem>(); }

protected:
    int Score() const override { return ItemScoreConstants::MagnetRocketComboItem; }
    void CreateTrails() override;
    std::unique_ptr<Trail> MakeTrail(MeshRenderer& ray, Cell& cell) override;

private:
    // Nested and only declared, so the header exposes trails purely through the base `Trail`
    // pointer.
    class MagnetRocketComboTrail;
};
