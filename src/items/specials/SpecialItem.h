#pragma once

#include "app/NotBuiltYet.h"
#include "items/ItemBase.h"

/// Rocket, bomb, magnet, plane machine, and what two of them make together.
class SpecialItem : public ItemBase {
public:
    static void Describe(Description<SpecialItem>& d) {
        d.Base<ItemBase>();
        NOT_BUILT_YET("what special items have in common: creation, hint glow, combo cells");
    }

    bool IsInCreation = false;  // drawn above the board meanwhile
    bool IsHinted = false;      // its combo glow plays
    ::PopulateType PopulateType = ::PopulateType::Match;
    int ComboPlaneMachineScore = 0;
    int ComboExtraItemScore = 0;

    void PlayItemCreatedAnimation(float duration) {}
    void SetComboCells(std::vector<Cell*> cells) {}
};
