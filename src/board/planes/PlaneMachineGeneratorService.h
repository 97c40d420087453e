#pragma once

#include "app/scopes/ServiceScope.h"
#include "app/time/OncePerSecond.h"
#include "app/util/LockCounter.h"

class Cell;
class GeneratedPlaneMachine;
class PlaneProgressBarController;

/// Special items earn points when they go off. When the points reach the current target and the progress bar is full, a
/// plane machine flies from the bar onto a cube. Surplus points carry over.
class PlaneMachineGeneratorService final : public GamePlayScoped<PlaneMachineGeneratorService> {
public:
    static constexpr int DisabledTarget = -1;  // anywhere in a level's targets, this disables plane machines
    static constexpr int DefaultTarget = 10;

    PlaneMachineGeneratorService();
    ~PlaneMachineGeneratorService() override;

    int CurrentScore = 0;
    int CurrentTarget = DefaultTarget;
    bool ShouldPlaneWaitForTutorial = false;
    bool Enabled = true;

    // ---- points ----
    /// Adds points, which sparks carry from a world position to the bar.
    void AddScore(Vec3 startPosition, int score, float particleDelay, bool playParticle);
    static int GetParticleCount(int comboScore);
    /// How many plane machines the points already pay for.
    int UpcomingPlaneCount() const;
    /// True if the points left after the current target also fill the next one.
    bool CanCompleteNextTarget() const;
    void RecalculateCurrentScore();
    /// Reports boosters placed on the board, whose points the player hasn't earned.
    void InformGeneratedSpecialBoosters(int count);

    // ---- plane machines ----
    void Update();
    /// Call when the progress bar is full, which locks the board's logic until the plane has landed.
    void InformBarFull() { HoldLogic(true); }
    bool TryCreatePlaneMachine();
    /// Picks a cube, preferably one without a hint. Returns null if the board has no uncovered cube.
    Cell* CalculateTargetCellForPlaneMachine();
    bool GeneratingPlaneMachine() const { return _activePlaneMachine != nullptr; }
    /// True if a plane is heading for any cell, or for the given one.
    bool IsThereAnyUpcomingPlane() const;
    bool IsThereAnyUpcomingPlane(const Cell* cell) const;
    /// Creates all plane machines that the points pay for, one after another.
    Routine TryCreateAllPlaneMachines();
    /// Creates one and waits until it lands. Runs `onFailure` if none is due.
    Routine TryCreateSinglePlaneMachine(Routine onFailure = {});
    void DestroyIncomingPlaneMachine();

    void Reset();
    void Destroy() override;

private:
    void CreatePlaneMachine(Cell& targetCell);
    /// Returns false while a plane is on its way.
    bool TryUpdatePlaneMachinePosition();
    void SetWithoutCell(bool isWithoutCell);
    void HoldLogic(bool hold);
    static PlaneProgressBarController* ProgressBar();

    int _targetIndex = 0;
    std::vector<int> _planeMachineTargets;
    std::unique_ptr<GeneratedPlaneMachine> _activePlaneMachine;
    bool _isWithoutCell = false;  // a plane is due or in the air, and has nowhere to land
    LockHold _logicHold;
    OncePerSecond _noPossibleCellWarning;
    Subscription _scopeDestroyed;
};
