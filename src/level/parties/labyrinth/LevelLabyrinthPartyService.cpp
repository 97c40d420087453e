/*
 * Builds the surroundings of a board for one attempt and takes them down again. The constructor
 * finds the gates, and `InitializeLevel` draws everything around them, sets up the panels and the
 * moves, and starts listening to the board. The tunnels are first collected in `Plan` and turned
 * into tiles in one go at the end. The first stage has a mine entrance, while later ones have
 * tunnels from above that continue the previous board's exit. Valid moves and removed items are
 * passed on to the gameplay-scoped service, which outlives this one.
 */
#include "level/parties/labyrinth/LevelLabyrinthPartyService.h"

#include "app/camera/CameraService.h"
#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "engine/render/SpriteRenderer.h"
#include "level/GamePlayArea.h"
#include "level/GamePlaySceneUI.h"
#include "level/parties/labyrinth/GamePlayLabyrinthPartyService.h"
#include "level/parties/labyrinth/pieces/LabyrinthEntrance.h"
#include "level/parties/labyrinth/pieces/LabyrinthRewardContainer.h"
#include "level/parties/labyrinth/tunnel/LabyrinthBorderBuilder.h"
#include "parties/labyrinth/LabyrinthPartyService.h"

static Grid& Board() { return *Level::Instance().Grid; }

template <class T> static T* Create(const std::string& name, SceneObject* parent) {
    return Instantiate(ResourcesService::Instance().GetTemplate<T>("UI/Party/Labyrinth/" + name), parent);
}

static void CreateArrow(GridPoint place) {
    // The arrow hangs on the border object, so the borders must have been created before.
    Create<SceneObject>("LabyrinthArrow", LabyrinthBorderBuilder::Instance().BorderObject.Get())
        ->SetLocalPosition(Vec3(place.ToVec2()));
}

LevelLabyrinthPartyService::LevelLabyrinthPartyService()
    : Paths(Board(), *Level::Instance().Data), Plan(Board().Width, Board().Height) {
    // Start cells come first in the list, then the end cells.
    for (const auto* const cells : {&Paths.StartCells, &Paths.EndCells})
        for (const Cell* const cell : *cells) Gates.push_back(cell->Coordinate);
}

void LevelLabyrinthPartyService::InitializeLevel(const Data::Level::LevelData& data) {
    InitializeGridVisuals(CameraService::Instance().CalculateOrthographicWithLevelData(&data));

    LabyrinthPartyService& party = LabyrinthPartyService::Instance();
    const LabyrinthParty& run = *party.ActiveLabyrinth;
    // Only the first stage sets the bar directly. Between steps, `LabyrinthWinLevel` animates it
    // while the boards move.
    if (run.CurrentStage == 0) party.InitializeProgressBar();
    party.UpdateStageText();
    party.UpdateCurrentCollectedGoldText(run.CurrentCollectedGold);
    GamePlaySceneUI::Instance().BottomPanelController->ShowBoosterAndPlaneProgressPanels(false);
    // The moves done carry over from earlier steps: a stock of 30 with 12 done leaves 18 for this
    // board.
    LevelMoveService::Instance().Initialize(run.InitialMoveCount, run.CurrentMovesDone);

    // The subscriptions are kept in members, and `Destroy` ends them by assigning empty ones.
    _validMove =
        Board().GamePlayArea->OnValidMove.Subscribe([] { GamePlayLabyrinthPartyService::Instance().OnValidMove(); });
    // One blast can remove many items and so make many calls, but the check runs once at the end
    // of the frame.
    _itemRemoved = LevelActionService::Instance().OnAfterItemRemoved.Subscribe(
        [](ItemBase&) { GamePlayLabyrinthPartyService::Instance().CheckPathsAndRedrawBorders(); });
}

// Old borders go first, since a retry would otherwise draw over them. The entrance, exits and
// reward then add to `Plan`, and `DrawPlan` has to come last because it draws what the plan holds
// by then.
void LevelLabyrinthPartyService::InitializeGridVisuals(float orthographicSize) {
    LabyrinthBorderBuilder& borders = LabyrinthBorderBuilder::Instance();
    borders.DestroyBorders();
    borders.CreateBorder(Board(), Paths);
    Plan.Holes = Gates;
    if (LabyrinthPartyService::Instance().ActiveLabyrinth->CurrentStage == 0)
        CreateEntranceObject(orthographicSize);
    else
        DrawEntranceTunnels(orthographicSize);
    for (const Cell* const exit : Paths.EndCells) {
        Plan.DrawRewardPrefabEnterFromCoordinate(exit->Coordinate);
        // The arrow stands one cell below the exit. Those of the entrance tunnels stand one cell
        // above.
        CreateArrow(exit->Coordinate + GridPoint{0, -1});
    }
    CreateRewardContainer(orthographicSize);
    RoadSoils = borders.DrawPlan(Plan);
}

void LevelLabyrinthPartyService::CreateEntranceObject(float orthographicSize) {
    // The mine has a single mouth, so only the first start cell is used.
    const Cell& start = *Paths.StartCells.front();
    const Vec3 gate = start.FixedPosition;
    EntranceObject = Create<LabyrinthEntrance>("LabyrinthEntrance", Board().Container.Get());
    EntranceObject->Object()->SetLocalPosition(gate + Vec3(0, 0.5f, 0));
    SortingService::Instance().GetSortingForBorder().ApplyTo(*EntranceObject->Renderer, 4);
    // For a gate at (4, 8), the entrance stands at (4, 8.5) and the mole starts at (4, 9).
    MoleStartPosition = gate + Vec3(0, 1, 0);

    // A shaft behind the mine's mouth, seen on tall screens. It is scenery: the mole and the tutorial don't know it.
    TunnelPlan plan(Board().Width, Board().Height);
    plan.DrawShaft(start.Coordinate.x, orthographicSize);
    LabyrinthBorderBuilder& borders = LabyrinthBorderBuilder::Instance();
    SceneObject* const shaft = CreateObject("EntranceShaft", borders.BorderObject.Get());
    SortingService::Instance().GetSortingForBorder().ApplyTo(*shaft->AddComponent<SortingGroup>(), -1);
    // The shaft has a plan of its own, so its tiles stay out of `RoadSoils`. Moving them under the
    // sorting group orders them as one against the rest.
    for (const LabyrinthSoil& tile : borders.DrawPlan(plan)) tile.BorderTile->SetParent(shaft);
}

void LevelLabyrinthPartyService::DrawEntranceTunnels(float orthographicSize) {
    // The mole starts above the middle column, whichever gates are open: on a board of 9 by 9 that
    // is (4, 10).
    MoleStartPosition = Vec3(GridPoint{Board().Width / 2, Board().Height + 1}.ToVec2());
    for (const Cell* const entrance : Paths.StartCells) {
        Plan.DrawDirectEnterances(entrance->Coordinate.x, orthographicSize);
        CreateArrow(entrance->Coordinate + GridPoint{0, 1});
    }
}

void LevelLabyrinthPartyService::CreateRewardContainer(float orthographicSize) {
    RewardContainer = Create<LabyrinthRewardContainer>("LabyrinthRewardContainer", Board().Container.Get());
    // Place it before the exit is drawn, since the exit tunnel starts from its world height.
    RewardContainer->Object()->SetLocalPosition(LabyrinthPartyService::RewardPrefabPosition());
    RewardContainer->Initialize();
    Plan.RewardContainer();
    // Nothing follows the last level, so no tunnel leads on from its reward.
    if (!LabyrinthPartyService::Instance().IsOnLastLevel())
        Plan.DrawDirectPrefabExit(RewardContainer->Object()->Position().y, orthographicSize);
}

// Listening ends first, so that items removed during the teardown don't start another check.
// `Find` can return null, and the entrance exists only at the first stage, hence the tests. The
// leading `::` is needed because this method hides the global function of the same name.
void LevelLabyrinthPartyService::Destroy() {
    _validMove = {};
    _itemRemoved = {};
    if (LabyrinthBorderBuilder* const borders = LabyrinthBorderBuilder::Find()) borders->DestroyBorders();
    if (RewardContainer) ::Destroy(RewardContainer->Object());
    if (EntranceObject) ::Destroy(EntranceObject->Object());
}
