#pragma once

#include "engine/animation/Animator.h"
#include "items/combos/ComboItem.h"

/// Charges for a second, then clears three rows and three columns.
class BombRocketComboItem final : public LaunchedCombo<SpecialItem> {
public:
    static void Describe(Description<BombRocketComboItem>& d);
    bool CanFall() const override { return false; }

protected:
    int Score() const override { return ItemScoreConstants::BombRocketComboItem; }
    void Execute(const ExecuteBy& executeBy) override;

private:
    void TriggerExplosion(const ExecuteBy& launch);
    Ref<Animator> _animator;
};
