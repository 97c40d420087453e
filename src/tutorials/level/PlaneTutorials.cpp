/*
 * Runs two tutorials about the plane. The first points at the bar and holds back the board's logic
 * and the plane until it closes. The second waits until the plane is placed, lifts it above the
 * backdrop and lets a tap through to it. That tap starts a routine that lights the target cells,
 * counts missile hits and ends at the last one, or once the board is at rest.
 */
#include "tutorials/level/PlaneTutorials.h"

#include "app/dialog/ModalBackdropService.h"
#include "app/ui/Sorting.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "board/planes/PlaneMachineProgressParticleService.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "level/GamePlaySceneUI.h"
#include "level/LevelExceptionService.h"
#include "level/ui/bottom/PlaneProgressBarController.h"
#include "tutorials/level/CellHighlightService.h"

static constexpr Vec3 ArrowOffset{0, 2.6f, 0};

// Needs a level with a plane bar; both plane conditions are false without one.
static PlaneProgressBarController& Bar() { return *GamePlaySceneUI::Instance().PlaneProgressBarController(); }

// ---- the bar ----

PlaneProgressTutorial::PlaneProgressTutorial(DefaultTutorialDialog& dialog)
    : GameTutorial(dialog, TutorialSizeState::NormalSpeech) {
    dialog.SetTutorialText("Charge the PLANE by\nactivating power-ups!");
    dialog.SetTutorialTextFontSize(4.6f);
    dialog.SetTutorialTextYPosition(0.04f);
    ShowContinueButton([this] { End(); });
    const Vec3 barPosition = GamePlaySceneUI::Instance().BottomPanelController->PlaneProgressContainer->Position();
    dialog.ShowTutorialArrow(true, barPosition + ArrowOffset, 180);
}

void PlaneProgressTutorial::HighlightArea() {
    // Released in CleanUp, however the tutorial closes. Until then IsBoardBusy is true.
    _logicHold = StateService::Instance().LogicLock.Hold();
    PlaneMachineGeneratorService::Instance().ShouldPlaneWaitForTutorial = true;
    Bar().SetSortingLayerId(SortingLayerUtils::TutorialLayerId);
}

void PlaneProgressTutorial::CleanUp() {
    _logicHold.Release();
    PlaneMachineGeneratorService::Instance().ShouldPlaneWaitForTutorial = false;
    Bar().SetSortingLayerId(SortingLayerUtils::UiLayerId);
    GameTutorial::CleanUp();
}

// ---- the plane ----

PlaneTriggerTutorial::PlaneTriggerTutorial(DefaultTutorialDialog& dialog)
    : GameTutorial(dialog, TutorialSizeState::NormalSpeech) {
    dialog.SetTutorialText("Nice! Let's tap the PLANE to see what it does!");
}

Routine PlaneTriggerTutorial::WaitForPlaneAndStartTutorial() {
    Dialog->Object()->SetActive(false);
    // Locked before the first wait, since WaitAndStartTutorial does so only once that wait is
    // over; its own lock then changes nothing.
    SetInputLock(true);
    // A bar that stops short of full brings no plane, so its ratio is nothing to wait for.
    co_await While([] {
        return Bar().WaitingPlanePlacement() || PlaneMachineProgressParticleService::Instance().IsPmGeneratorActive();
    });
    co_await WaitAndStartTutorial(0.5f);
}

// Doesn't stop at the first hit, so with several planes the last one in the order of ExistingCells
// is taken.
std::optional<GridPoint> PlaneTriggerTutorial::FindPlane() {
    std::optional<GridPoint> last;
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (cell->LogicalItem() && cell->LogicalItem()->ItemType == ItemType::PlaneMachineItem) last = cell->Coordinate;
    return last;
}

void PlaneTriggerTutorial::HighlightArea() {
    // FitsLevel ran the same search before the tutorial was shown, so there is a plane.
    const GridPoint cell = *FindPlane();
    ItemBase& plane = *ItemAt(cell);
    plane.IsTutorialItem = true;  // it flies above the backdrop, and waits before it fires
    LiftItem(plane);
    ShowHandOn(cell);
    PassTouches(cell, [this] { Run(WaitForPlaneLaunchAndHighlight()); });
}

Routine PlaneTriggerTutorial::WaitForPlaneLaunchAndHighlight() {
    // Takes the touch area away too, so another tap doesn't start this routine again.
    DestroyTemporaryObjects();
    Dialog->ShowDialog(false);
    HideHand();
    co_await Seconds(0.69f);

    HighlightTargets();
    // With three targets, the third hit brings this to 0 and ends the tutorial.
    _shouldBeExecutedMissileCount = std::ssize(LevelExceptionService::PredefinedPlaneTargets);
    _missileHit = LevelActionService::Instance().OnMissileHit.Subscribe([this] {
        if (--_shouldBeExecutedMissileCount <= 0) End();
    });
    co_await Seconds(2.665f);

    ModalBackdropService::Instance().FadeOut(0.12f);
    LowerItems();
    co_await While(IsBoardBusy);  // a plane that went into a combo may fire fewer missiles
    End();
}

void PlaneTriggerTutorial::HighlightTargets() {
    const Grid& grid = *Level::Instance().Grid;
    std::vector<Cell*> cells;
    for (const GridPoint target : LevelExceptionService::PredefinedPlaneTargets) {
        if (!grid.CellExist(target)) continue;
        // The pointer is copied out of the vector, as the insert below may move its elements.
        Cell* const cell = cells.emplace_back(grid.Item(target));
        cells.insert(cells.end(), cell->MatchNeighbors.begin(), cell->MatchNeighbors.end());
    }
    CellHighlightService& highlights = CellHighlightService::Instance();
    highlights.Initialize();
    highlights.CreateHighlightObjectsAtTargetCells(cells);
    highlights.SetSortingLayerForSprites(SortingLayerUtils::TutorialLayerId);
    // A cell beside two targets is listed twice and its item lifted twice; LowerItems only asks
    // whether an item is listed.
    for (const Cell* const cell : cells)
        if (ItemBase* const item = cell->LogicalItem()) LiftItem(*item);
}

void PlaneTriggerTutorial::CleanUp() {
    // Hits that come after the close must not count down and call End any more.
    _missileHit.End();
    CellHighlightService::Instance().StopAllHighlights();
    GameTutorial::CleanUp();
}
