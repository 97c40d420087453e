/*
 * Needs no state of its own, because Execute does all of its work in a single call.
 */
#pragma once

#include "items/combos/ComboItem.h"

/// Clears its row and its column.
class DoubleRocketComboItem final : public LaunchedCombo<SpecialItem> {
public:
    static void Describe(Description<DoubleRocketComboItem>& d) { d.Base<SpecialItem>(); }
    bool CanFall() const override { return false; }

protected:
    void Execute(const ExecuteBy& executeBy) override;
};
