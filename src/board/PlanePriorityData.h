#pragma once

#include "app/NotBuiltYet.h"

class Cell;
class ItemBase;

/// What a cell is worth to the next plane missile. Worked out anew before every choice of a target.
class PlanePriorityData {
public:
    explicit PlanePriorityData(::Cell& cell) : Cell(cell) {}

    ::Cell& Cell;
    int HitCount = 0;
    int SelfScore = 0;
    int TotalScore = 0;
    bool IsOverTreshold = false;
    ItemBase* CurrentTarget = nullptr;

    void Initialize() { NOT_BUILT_YET("the choice of targets for plane missiles"); }
};
