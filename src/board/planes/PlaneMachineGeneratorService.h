#pragma once

#include "app/scopes/ServiceScope.h"
#include "app/time/OncePerSecond.h"

class Cell;
class GeneratedPlaneMachine;
class PlaneProgressBarController;

/// Special items that go off earn points. When they reach the current target and the progress bar has filled up, a
/// plane machine flies from the bar onto a cube. What is left counts for the next one.
class PlaneMachineGeneratorService final : public GamePlayScoped<PlaneMachineGeneratorService> {
public:
    static constexpr int DisabledTarget = -1;  // anywhere in a level's list: no plane machines there
    static constexpr int DefaultTarget = 10;

    PlaneMachineGeneratorService();
    ~PlaneMachineGeneratorService() override;

    int CurrentScore = 0;
    int CurrentTarget = DefaultTarget;
    bool ShouldPlaneWaitForTutorial = false;
    bool Enabled = true;

    // ---- points ----
    /// Carried to the bar by sparks, from a place in the world.
    void AddScore(Vec3 startPosition, int score, float particleDelay, bool playParticle);
    static int GetParticleCount(int comboScore);
    /// How many plane machines the points already pay for.
    int UpcomingPlaneCount() const;
    /// What is left after the current target fills the next one.
    bool CanCompleteNextTarget() const;
    void RecalculateCurrentScore();
    /// Boosters come onto the board: their points are not the player's merit.
    void InformGeneratedSpecialBoosters(int count);

    // ---- plane machines ----
    void Update();
    bool TryCreatePlaneMachine();
    /// A cube, one without a hint if there is any. None when the board has no cube in the open.
    Cell* CalculateTargetCellForPlaneMachine();
    bool GeneratingPlaneMachine() const { return _activePlaneMachine != nullptr; }
    /// Bound for that cell, or for any.
    bool IsThereAnyUpcomingPlane() const;
    bool IsThereAnyUpcomingPlane(const Cell* cell) const;
    /// All that the points pay for, one after the other.
    Routine TryCreateAllPlaneMachines();
    /// One, until it has landed; `onFailure` runs when there is none to come.
    Routine TryCreateSinglePlaneMachine(Routine onFailure = {});
    void DestroyIncomingPlaneMachine();

    void Reset();
    void Destroy() override;

private:
    void CreatePlaneMachine(Cell& targetCell);
    /// False while one is on its way.
    bool TryUpdatePlaneMachinePosition();
    void SetWithoutCell(bool isWithoutCell);
    static PlaneProgressBarController* ProgressBar();

    int _targetIndex = 0;
    std::vector<int> _planeMachineTargets;
    std::unique_ptr<GeneratedPlaneMachine> _activePlaneMachine;
    bool _isWithoutCell = false;  // a plane is due or in the air, and has nowhere to land
    OncePerSecond _noPossibleCellWarning;
    Subscription _scopeDestroyed;
};
