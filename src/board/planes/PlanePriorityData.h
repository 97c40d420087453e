#pragma once

class Cell;
class ItemBase;
class PlaneMissileSubItem;

/// What a cell is worth to the next plane missile. Recomputed before every target selection, with the hits of all
/// missiles in flight subtracted.
class PlanePriorityData {
public:
    explicit PlanePriorityData(::Cell& cell) : Cell(cell) {}

    ::Cell& Cell;
    int HitCount = 0;  // missiles that will hit this cell
    int SelfScore = 0;
    int TotalScore = 0;  // with what its neighbours add
    bool IsOverTreshold = false;
    ItemBase* CurrentTarget = nullptr;  // what the next missile would hit

    void Initialize();
    /// Accounts for a missile in flight that will hit this cell.
    void Hit(PlaneMissileSubItem& missile);
    void FinalHitCheck();

private:
    ItemBase* GetNextTarget() const;

    ItemBase* _ceilItem = nullptr;
    ItemBase* _mainItem = nullptr;
    ItemBase* _floorItem = nullptr;
};
