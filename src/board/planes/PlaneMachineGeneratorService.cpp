/*
 * Banks points from special items and turns them into plane machines that fly from the progress
 * bar to a cube, one at a time. AddScore raises CurrentScore at once, while the sparks it emits
 * reach the bar later. Update first moves the plane in the air, and launches another only when
 * none is flying, the bar is ready and the points reach CurrentTarget. Points are spent on
 * landing, not at launch, so CurrentScore still includes the price of the plane in the air. The
 * hold on LogicLock follows the same cycle and is dropped whenever there is no cube to land on.
 */
#include "board/planes/PlaneMachineGeneratorService.h"

#include "app/log/LogManager.h"
#include "app/random/RandomService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/planes/GeneratedPlaneMachine.h"
#include "board/planes/PlaneMachineProgressParticleService.h"
#include "items/CubeItem.h"
#include "level/GamePlaySceneUI.h"
#include "level/LevelExceptionService.h"
#include "level/ui/bottom/PlaneProgressBarController.h"
#include "protocol/level/LevelData.pb.h"

PlaneMachineGeneratorService::PlaneMachineGeneratorService() {
    const auto& targets = Level::Instance().Data->planemachinetargets();
    _planeMachineTargets.assign(targets.begin(), targets.end());
    // The list is never empty after this line, which the reads of index 0 and of size() - 1 in
    // this class rely on.
    if (_planeMachineTargets.empty()) _planeMachineTargets = {DefaultTarget};
    Enabled = std::find(_planeMachineTargets.begin(), _planeMachineTargets.end(), DisabledTarget) ==
              _planeMachineTargets.end();
    CurrentTarget = _planeMachineTargets[0];
    _scopeDestroyed = ScopeManager::OnScopeDestroyed().Subscribe([this](ServiceScopeEnum scope) {
        if (scope == ServiceScopeEnum::LevelSessionScope) DestroyIncomingPlaneMachine();
    });
}
// Defined here because the header only forward-declares GeneratedPlaneMachine, and the unique_ptr
// needs the complete type to delete it.
PlaneMachineGeneratorService::~PlaneMachineGeneratorService() = default;

/// Returns null in modes without a progress bar.
PlaneProgressBarController* PlaneMachineGeneratorService::ProgressBar() {
    return GamePlaySceneUI::Instance().PlaneProgressBarController();
}

// ---- points ----

void PlaneMachineGeneratorService::AddScore(Vec3 startPosition, int score, float particleDelay, bool playParticle) {
    // Points that arrive while scoring is off are dropped, not kept for later.
    if (!Enabled || !StateService::Instance().AcceptPmGeneratorScore) return;
    CurrentScore += score;
    if (playParticle)
        PlaneMachineProgressParticleService::Instance().ActivatePlaneMachineProgressParticle(
            startPosition, particleDelay, GetParticleCount(score));
}

// Maps points to sparks: 3 gives one, 5 gives two, 9 gives three, and 10 or more give four. Four
// is also the length of the offset arrays that the particle service indexes by spark.
int PlaneMachineGeneratorService::GetParticleCount(int comboScore) {
    return comboScore < 4 ? 1 : comboScore < 6 ? 2 : comboScore < 10 ? 3 : 4;
}

// Plays the spending forward on local copies, so nothing changes. With targets {10, 15} and 40
// points it pays 10, 15 and 15 again, and returns 3. A plane in the air is included, because its
// points aren't spent yet.
int PlaneMachineGeneratorService::UpcomingPlaneCount() const {
    int count = 0, score = CurrentScore, target = CurrentTarget;
    size_t index = size_t(_targetIndex);
    // The check for a positive target ends the loop when the target is DisabledTarget: subtracting
    // -1 would raise the score for ever.
    while (score >= target && target > 0) {
        ++count;
        score -= target;
        index = std::min(index + 1, _planeMachineTargets.size() - 1);  // the last one repeats
        target = _planeMachineTargets[index];
    }
    return count;
}

// With targets {10, 15}, 25 points are enough: 25 - 10 leaves 15. Past the end of the list the
// current target counts again.
bool PlaneMachineGeneratorService::CanCompleteNextTarget() const {
    const size_t next = size_t(_targetIndex) + 1;
    return CurrentScore - CurrentTarget >=
           (next < _planeMachineTargets.size() ? _planeMachineTargets[next] : CurrentTarget);
}

// Pays for one plane and moves on to the next target, staying on the last one once it is reached.
// With 23 points and a target of 10, 13 points carry over.
void PlaneMachineGeneratorService::RecalculateCurrentScore() {
    if (CurrentScore < CurrentTarget) return;
    CurrentScore -= CurrentTarget;
    _targetIndex = std::min(_targetIndex + 1, int(_planeMachineTargets.size()) - 1);
    CurrentTarget = _planeMachineTargets[size_t(_targetIndex)];
    // The bar otherwise fills when a spark arrives. Carried points send no spark, so their fill
    // starts here.
    if (PlaneProgressBarController* const bar = ProgressBar(); bar && CurrentScore > 0)
        bar->PlayProgressBarFillSequence();
}

void PlaneMachineGeneratorService::InformGeneratedSpecialBoosters(int count) {
    // Raises the target instead of lowering the score: at 9 of 10 points, two boosters make it 9
    // of 12. Once the target is reached a plane is already due, so it stays as it is. The raise
    // lasts until the next target is loaded from the list.
    if (CurrentScore < CurrentTarget) CurrentTarget += count;
}

// ---- plane machines ----

void PlaneMachineGeneratorService::Update() {
    StateService& state = StateService::Instance();
    // The position update comes last in this condition, so a plane in the air stands still while
    // the tutorial or the lock holds it back.
    if (!Enabled || ShouldPlaneWaitForTutorial || state.DirectorsFavorWillBeThrownLock.IsLocked() ||
        !TryUpdatePlaneMachinePosition())
        return;
    const PlaneProgressBarController* const bar = ProgressBar();
    if (!bar || !bar->IsReadyToGeneratePlane() || CurrentScore < CurrentTarget) return;
    // Checked after the flight step, so these two locks delay a new launch but don't stop a plane
    // in the air.
    if (state.MainLoopLock.IsLocked() || state.ShuffleAnimationActiveLock.IsLocked()) return;
    // After the win flow has started, the first launch closes the bank: AddScore refuses later
    // points, but those already counted can still pay for planes.
    if (TryCreatePlaneMachine() && state.LevelWinFlowStarted) state.AcceptPmGeneratorScore = false;
}

bool PlaneMachineGeneratorService::TryUpdatePlaneMachinePosition() {
    if (!_activePlaneMachine) return true;
    const bool hasLanded = _activePlaneMachine->Update();
    // Repeated each frame, since the plane can lose its target during the flight.
    SetWithoutCell(!hasLanded && _activePlaneMachine->IsWithoutTarget());
    if (!hasLanded) return false;
    _activePlaneMachine = nullptr;
    // Must follow SetWithoutCell, which has just taken the hold again for a plane that landed.
    HoldLogic(false);
    ProgressBar()->InformPlanePlaced();
    RecalculateCurrentScore();
    return true;
}

bool PlaneMachineGeneratorService::TryCreatePlaneMachine() {
    const auto predefined = LevelExceptionService::Instance().TryGetPredefinedPlaneCellCoordinates();
    Cell* const cell = predefined ? Level::Instance().Grid->Item(*predefined) : CalculateTargetCellForPlaneMachine();
    // Without a cell this releases the logic hold, and Update tries again on later frames.
    SetWithoutCell(!cell);
    if (cell) CreatePlaneMachine(*cell);
    return cell != nullptr;
}

/// A full bar blocks the end of the level and the shuffle until its plane lands. With no cube to land on, it would
/// block them forever.
void PlaneMachineGeneratorService::SetWithoutCell(bool isWithoutCell) {
    _isWithoutCell = isWithoutCell;
    HoldLogic(!isWithoutCell);
}

void PlaneMachineGeneratorService::HoldLogic(bool hold) {
    // SetWithoutCell calls this every frame of a flight, so an unchanged state must not take a
    // second hold.
    if (hold == _logicHold.IsHeld()) return;
    StateService* const state = StateService::Find();
    _logicHold = hold && state ? state->LogicLock.Hold() : LockHold();
}

void PlaneMachineGeneratorService::CreatePlaneMachine(Cell& targetCell) {
    _activePlaneMachine = std::make_unique<GeneratedPlaneMachine>(targetCell);
    // This plane's points are still in CurrentScore, which is why CanCompleteNextTarget subtracts
    // the current target first.
    ProgressBar()->InformPlaneGenerated(CanCompleteNextTarget());
}

Cell* PlaneMachineGeneratorService::CalculateTargetCellForPlaneMachine() {
    std::vector<Cell*> plain, hinted;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        const auto* const cube = dynamic_cast<const CubeItem*>(cell->LogicalItem());
        // The type check leaves out items that derive from CubeItem but have another type. Hinted
        // cubes are kept apart and used only if there is no other.
        if (cube && cube->ItemType == ItemType::CubeItem) (cube->IsHinted ? hinted : plain).push_back(cell);
    }
    std::vector<Cell*>& cells = plain.empty() ? hinted : plain;
    if (cells.empty()) {
        // Update can get here on every frame while no cube is free, so the warning is limited.
        if (_noPossibleCellWarning.IsDue())
            LogManager::LogWarning(LogTag::Level, "There is no possible cell to create PlaneMachine!");
        return nullptr;
    }
    RandomService::Instance().Shuffle(cells);
    return cells.front();
}

bool PlaneMachineGeneratorService::IsThereAnyUpcomingPlane() const {
    // A plane with nowhere to land doesn't count, so that callers don't wait for it.
    return Enabled && !_isWithoutCell && (GeneratingPlaneMachine() || UpcomingPlaneCount() > 0);
}

bool PlaneMachineGeneratorService::IsThereAnyUpcomingPlane(const Cell* cell) const {
    return Enabled && GeneratingPlaneMachine() && _activePlaneMachine->TargetCell() == cell;
}

Routine PlaneMachineGeneratorService::TryCreateAllPlaneMachines() {
    // The points aren't compared here; the bar's readiness decides. Waiting for the sparks and the
    // fill as well lets the bar settle before it is asked again. Update must keep running
    // meanwhile, because it lands the plane.
    while (ProgressBar() && ProgressBar()->IsReadyToGeneratePlane() && TryCreatePlaneMachine())
        co_await While([this] {
            return (GeneratingPlaneMachine() && !_isWithoutCell) ||
                   PlaneMachineProgressParticleService::Instance().IsPmGeneratorActive();
        });
}

Routine PlaneMachineGeneratorService::TryCreateSinglePlaneMachine(Routine onFailure) {
    if (ProgressBar() && ProgressBar()->IsReadyToGeneratePlane() && TryCreatePlaneMachine())
        co_await While([this] { return GeneratingPlaneMachine(); });
    else if (onFailure.IsOver())
        co_await NextFrame();
    else
        co_await onFailure;
}

// ---- teardown ----

void PlaneMachineGeneratorService::DestroyIncomingPlaneMachine() { _activePlaneMachine = nullptr; }

void PlaneMachineGeneratorService::Reset() {
    DestroyIncomingPlaneMachine();
    HoldLogic(false);
    _isWithoutCell = false;
    _targetIndex = 0;
    CurrentScore = 0;
    CurrentTarget = _planeMachineTargets[0];
    if (PlaneProgressBarController* const bar = ProgressBar()) bar->Reset();
}

void PlaneMachineGeneratorService::Destroy() {
    // The callback captures `this`, so the subscription has to end with the service.
    _scopeDestroyed.End();
    DestroyIncomingPlaneMachine();
}
