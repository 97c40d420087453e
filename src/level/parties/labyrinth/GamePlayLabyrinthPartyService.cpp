/*
 * Runs the board side of a labyrinth level: camera, road connections and mole are set up for each
 * stage, and the paths are checked after moves. Requests for a check are gathered until the end of
 * the frame, with the logic lock held meanwhile. A complete path starts the win and sends the mole
 * to the ending. Otherwise the mole follows the cell that the path finder picks among those
 * connected to the start.
 */
#include "level/parties/labyrinth/GamePlayLabyrinthPartyService.h"

#include "app/camera/CameraService.h"
#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "level/GamePlaySceneUI.h"
#include "level/parties/labyrinth/LevelLabyrinthPartyService.h"
#include "level/parties/labyrinth/pieces/LabyrinthMoleAnimationController.h"
#include "level/parties/labyrinth/tunnel/LabyrinthBorderBuilder.h"
#include "parties/labyrinth/LabyrinthPartyService.h"

// An active labyrinth is required, as the pointer is dereferenced without a check.
static LabyrinthParty& Run() { return *LabyrinthPartyService::Instance().ActiveLabyrinth; }

void GamePlayLabyrinthPartyService::InitializeLevel(const Data::Level::LevelData& data) {
    LevelLabyrinthPartyService& level = LevelLabyrinthPartyService::Instance();
    // Comes first, because the connector below takes its roads and gates from this service.
    level.InitializeLevel(data);
    // These flags outlive a stage. If the win flag stayed set, WaitAndDraw would skip the path
    // check on the new board.
    LevelWinSequenceStarted = _isCheckWaiting = false;
    if (Run().CurrentStage == 0) InitializeCamera(data);
    _connector.LevelChanged(*Level::Instance().Grid, level.Plan.Roads, level.Gates);
    CreateOrUpdateLabyrinthMole();
}

void GamePlayLabyrinthPartyService::InitializeCamera(const Data::Level::LevelData& data) {
    CameraService& camera = CameraService::Instance();
    // An orthographic size is half the visible height, hence the halved screen height.
    const float from = camera.ScreenHeight / 2, to = camera.CalculateOrthographicWithLevelData(&data);
    _cameraSequence.Kill();
    if (from == to) return;
    // The background and both panels are laid out again at every step, so that they keep up with
    // the changing view.
    const auto setSize = [](float size) {
        CameraService::Instance().SetCameraSize(size);
        GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
        ui.BackgroundController->OnScreenSizeChanged();
        ui.TopPanelController->InitializePosition();
        ui.BottomPanelController->AnchorToBottom();
    };
    _cameraSequence = TweenValue(from, to, 0.2f, setSize, Scope()->ScopeObject());
}

// The mole is created once and reused by later stages. If it already exists at stage 0, the first
// stage has been set up again, so its reveal is replayed.
void GamePlayLabyrinthPartyService::CreateOrUpdateLabyrinthMole() {
    if (!Mole) {
        Mole = Instantiate(ResourcesService::Instance().GetTemplate<LabyrinthMoleAnimationController>(
                               "UI/Party/Labyrinth/LabyrinthMole"),
                           Level::Instance().Grid->Container.Get());
        Mole->Initialize();
    } else if (Run().CurrentStage == 0) {
        Mole->InitialRevealAnimation(0);
    }
    // Forgets the cell of the previous board. Otherwise a first target with the same coordinate
    // would look as if it had been reached already.
    Mole->CurrentCell.reset();
}

std::optional<std::vector<GridPoint>> GamePlayLabyrinthPartyService::GetPath(GridPoint start, GridPoint target) const {
    return PathFinder<GridPoint>(_connector).GetPath(start, target);
}

// ---- after a move ----

void GamePlayLabyrinthPartyService::OnValidMove() {
    ++Run().CurrentMovesDone;
    CheckPathsAndRedrawBorders();
}

// Without the lock, the game manager would find a winning last move lost, or shuffle a board that is already through.
void GamePlayLabyrinthPartyService::CheckPathsAndRedrawBorders() {
    // Further calls before the end of the frame join the check that is already waiting.
    if (std::exchange(_isCheckWaiting, true)) return;
    // The hold is taken here and handed to the routine, so there is no gap before the routine
    // starts.
    ScopeManager::LevelSessionScope()->CreateTask(WaitAndDraw(StateService::Instance().LogicLock.Hold()));
}

Routine GamePlayLabyrinthPartyService::WaitAndDraw(LockHold logic) {
    co_await EndOfFrame();
    // Cleared before the work, so that a change during it can request another check.
    _isCheckWaiting = false;
    LabyrinthBorderBuilder::Instance().UpdateInnerBorder();
    // The border is still redrawn once the win has started, but the win can't be triggered twice.
    if (!LevelWinSequenceStarted) CheckPaths();
    logic.Release();
}

void GamePlayLabyrinthPartyService::CheckPaths() {
    PathExistenceFinder& paths = LevelLabyrinthPartyService::Instance().Paths;
    if (paths.IsPathExist()) {
        // Set before the event, so that its listeners already see the win as started.
        LevelWinSequenceStarted = true;
        OnLabyrinthPathCompleted.Raise();
        Mole->MoveMoleToEnding();
        return;
    }
    const Cell* const nearest = paths.FindAppropriateCellConnectedToStart();
    // Without a fitting cell, or with the one last chosen, the mole is left alone and its movement
    // isn't started again. An empty CurrentCell equals no coordinate, so the first cell found on a
    // board does move it.
    if (!nearest || Mole->CurrentCell == nearest->Coordinate) return;
    Mole->MoveMoleToCell(nearest->Coordinate);
    Mole->CurrentCell = nearest->Coordinate;
}
