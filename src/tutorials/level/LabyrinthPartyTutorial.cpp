#include "tutorials/level/LabyrinthPartyTutorial.h"

#include "app/camera/CameraService.h"
#include "app/dialog/ModalBackdropService.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "level/GamePlayArea.h"
#include "level/parties/labyrinth/GamePlayLabyrinthPartyService.h"
#include "level/parties/labyrinth/LevelLabyrinthPartyService.h"
#include "level/parties/labyrinth/pieces/LabyrinthEntrance.h"
#include "level/parties/labyrinth/pieces/LabyrinthMoleAnimationController.h"
#include "level/parties/labyrinth/pieces/LabyrinthRewardContainer.h"
#include "level/parties/labyrinth/tunnel/LabyrinthBorderBuilder.h"
#include "level/ui/top/AbstractTopPanelController.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "tutorials/GameTutorialService.h"

static constexpr GridPoint Path[] = {{5, 0}, {5, 1}, {4, 1}, {4, 3}, {5, 2}, {5, 3}, {5, 4}, {5, 5},
                                     {4, 5}, {6, 4}, {5, 6}, {4, 6}, {5, 7}, {4, 7}, {3, 7}, {5, 8}};
static constexpr GridPoint Entrance{5, 8}, Exit{5, 0}, HandCell{5, 7};
static constexpr float DugHoleScale = 1.022f, PanelFadeDuration = 0.15f;
// Places of the bubble, relative to the move counter. Anywhere on the board it would cover the path.
static constexpr Vec3 OverPanel{0, -0.5f, 0}, BelowMoves{0, -2.95f, 0};

LabyrinthPartyTutorial::LabyrinthPartyTutorial(DefaultTutorialDialog& dialog, Action onComplete)
    : LevelTutorial(dialog, std::move(onComplete)), _dialog(&dialog) {
    dialog.SetTutorialText("Find a path from entry\nto the exit!");
    dialog.ShowContinueButton(false);
    dialog.ShowTrianglePiece(false);
    dialog.ShowTutorialHand(false, {}, false);
}

bool LabyrinthPartyTutorial::FitsLevel() const {
    const std::vector<GridPoint>& gates = LevelLabyrinthPartyService::Instance().Gates;
    return std::ranges::count(gates, Entrance) > 0 && std::ranges::count(gates, Exit) > 0 &&
           std::ranges::all_of(Path, [](GridPoint cell) { return IsOneGroup({cell}); });
}

// ---- the steps ----

void LabyrinthPartyTutorial::HighlightArea() {
    LabyrinthPartyService::Instance().TutorialActive = true;
    SetInputLock(true);  // the first two taps only turn the page
    _dialog->SetDialogPosition(TopPanel().MoveTextPosition() + OverPanel);
    ShowPanel(false);
    CreateFakeBorder();
    LiftTunnel(true);
    CutPathHoles();
    AdvanceOnAnyTap([this] { PlayStep2(); });
}

void LabyrinthPartyTutorial::PlayStep2() {
    DestroyTemporaryObjects();
    LiftTunnel(false);
    ShowPanel(true);
    TopPanel().SetMoveContainerSortingLayerId(SortingLayerUtils::TutorialLayerId);
    _dialog->SetTutorialText("You have limited moves to complete multiple tunnels.");
    _dialog->SetDialogPosition(TopPanel().MoveTextPosition() + BelowMoves);
    AdvanceOnAnyTap([this] { PlayStep3(); });
}

void LabyrinthPartyTutorial::PlayStep3() {
    TopPanel().SetMoveContainerSortingLayerId(SortingLayerUtils::UiLayerId);
    ShowPanel(false);
    LiftTunnel(true);
    RedrawSpriteMasks();
    _dialog->SetTutorialText("Make a match to dig a tunnel!");
    _dialog->SetDialogPosition(TopPanel().MoveTextPosition() + OverPanel);
    _dialog->ShowTutorialHand(true, PositionOf(HandCell), false);
    _itemRemoved =
        LevelActionService::Instance().OnAfterItemRemoved.Subscribe([this](ItemBase&) { RedrawSpriteMasks(); });
    _pathCompleted = GamePlayLabyrinthPartyService::Instance().OnLabyrinthPathCompleted.Subscribe(
        [this] { Run(HandlePathCompleted()); });
}

void LabyrinthPartyTutorial::PlayStep4() {
    SetInputLock(false);
    _dialog->ShowTutorialHand(false, {}, false);
    _dialog->ShowDialog(false);
    ShowPanel(true);
}

Routine LabyrinthPartyTutorial::HandlePathCompleted() {
    LiftTunnel(false);
    ModalBackdropService::Instance().Hide();
    MarkShown(GameTutorialService::DidShowLabyrinthPartyTutorialKey);
    co_await NextFrame();
    End();
}

void LabyrinthPartyTutorial::CleanUp() {
    _itemRemoved.End();
    _pathCompleted.End();
    LabyrinthPartyService::Instance().TutorialActive = false;
    if (!_fakeBorderObject) return;
    ShowPanel(true);
    TopPanel().SetMoveContainerSortingLayerId(SortingLayerUtils::UiLayerId);
    LiftTunnel(false);
    Destroy(_fakeBorderObject.Get());
}

// ---- what they show ----

void LabyrinthPartyTutorial::CreateFakeBorder() {
    _fakeBorderObject = CreateObject("FakeBorder", LabyrinthBorderBuilder::Instance().BorderObject.Get());
    for (const LabyrinthSoil& soil : LevelLabyrinthPartyService::Instance().RoadSoils)
        ClonePicture(soil.BorderTile.Get(), _fakeBorderObject.Get());

    // The copies keep their order among themselves, and stay below the gates and the mole.
    std::vector<SpriteRenderer*> sprites = _fakeBorderObject->GetComponentsBelow<SpriteRenderer>();
    std::ranges::stable_sort(sprites, {}, [](const SpriteRenderer* sprite) {
        return SortingLayerUtils::GetRenderOrder(sprite->LayerId(), sprite->Order());
    });
    int offset = -int(sprites.size());
    for (SpriteRenderer* const sprite : sprites)
        SortingService::Instance().GetSortingForTutorialHighlight(offset++).ApplyTo(*sprite);
}

void LabyrinthPartyTutorial::ShowPanel(bool show) {
    _panelFade.Kill();
    _panelFade = FadeBelowTo(TopPanel().Object(), show ? 1.0f : 0.0f, PanelFadeDuration);
}

void LabyrinthPartyTutorial::LiftTunnel(bool lift) {
    const LevelLabyrinthPartyService& level = LevelLabyrinthPartyService::Instance();
    _fakeBorderObject->SetActive(lift);
    level.RewardContainer->SetSortingForTutorial(lift);
    if (level.EntranceObject) level.EntranceObject->SetSortingForTutorial(lift);
    GamePlayLabyrinthPartyService::Instance().Mole->UpdateSortingLayer(lift ? SortingLayerUtils::TutorialLayerId
                                                                            : SortingLayerUtils::GameplayCellLayerId);
}

void LabyrinthPartyTutorial::CutPathHoles() {
    for (const GridPoint cell : Path) {
        if (ItemAt(cell))
            CreateCubeHole(cell);
        else
            CreateHole("tutorial_dug_cell_mask", PositionOf(cell) + MaskOffset).SetScale({DugHoleScale, DugHoleScale});
    }
}

void LabyrinthPartyTutorial::RedrawSpriteMasks() {
    DestroyTemporaryObjects();
    CutPathHoles();
    for (const GridPoint cell : Path) PassTouches(cell, [this] { PlayStep4(); });
}

void LabyrinthPartyTutorial::AdvanceOnAnyTap(Action nextStep) {
    const CameraService& camera = CameraService::Instance();
    PassTouches(Vec3(), {camera.ScreenWidth, camera.ScreenHeight}, [nextStep = std::move(nextStep)] {
        nextStep();
        Level::Instance().Grid->GamePlayArea->ChangeMeaning();  // the next tap belongs to that step
    });
}
