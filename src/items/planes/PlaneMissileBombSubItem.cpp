/*
 * Hits the square of cells around the target, then hands the missile's logic lock to a routine in
 * the level session, so that the wait doesn't depend on the missile.
 */
#include "items/planes/PlaneMissileBombSubItem.h"

#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "device/HapticFeedbackService.h"

REGISTER_COMPONENT(PlaneMissileBombSubItem);

static constexpr int Reach = 2;  // cells in each direction

// Owns the logic lock it is given, and holds falls back for the same wait.
static Routine HoldFalls(LockHold logic) {
    const auto falls = StateService::Instance().FallLock.Hold();
    co_await Seconds(PlaneMissileSubItem::WaitMillisecondsAfterExplode);
    logic.Release();
}

void PlaneMissileBombSubItem::TriggerPlaneEffect() {
    ReleaseTrailParticle();
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequencePlaneBombHit);
    PlayExplodeParticle("ItemParticles/PlaneMissileBombItemExplodeParticle");

    const Grid& grid = TargetCell()->Grid;
    // Read before the first hit, so that all cells get the same answer.
    const bool forceFloor = IsFloorBare();
    const ExecuteBy executeBy(ExecuteType::Plane, ExecuteClass::Booster);
    for (int x = -Reach; x <= Reach; ++x) {
        for (int y = -Reach; y <= Reach; ++y) {
            const GridPoint coordinate = TargetCell()->Coordinate + GridPoint{x, y};
            // Places off the grid are skipped: in a corner at most 9 of 25 remain.
            if (grid.CellExist(coordinate)) grid.Item(coordinate)->TryExecutePhysicalItem(executeBy, forceFloor);
        }
    }
    ScopeManager::LevelSessionScope()->CreateTask(HoldFalls(std::move(_logicHold)));
}
