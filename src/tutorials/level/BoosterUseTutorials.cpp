#include "tutorials/level/BoosterUseTutorials.h"

#include "app/ui/Sorting.h"
#include "board/Level.h"
#include "board/boosters/BoosterService.h"
#include "board/grid/BorderBuilder.h"
#include "board/grid/Grid.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "level/GamePlaySceneUI.h"

static constexpr GridPoint HammerCell{4, 5}, WreckingBallCell{4, 4};
static constexpr int DiceRowCount = 4;

static void SetBoosterInterfaceLayer(int layerId) {
    GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    ui.BoosterInfoBarController->SetSortingLayerId(layerId);
    ui.BottomPanelController->SetHighlightParticleSortingLayer(layerId);
}

BoosterUseTutorial::BoosterUseTutorial(DefaultTutorialDialog& dialog, InventoryType boosterType, Action onComplete)
    : GameTutorial(dialog, TutorialSizeState::NormalSpeech, std::move(onComplete)), _boosterType(boosterType) {
    dialog.ShowDialog(false);
}

std::string BoosterUseTutorial::NameOf(InventoryType boosterType) {
    return boosterType == InventoryType::Hammer ? "Hammer"
           : boosterType == InventoryType::Dice ? "Dice"
                                                : "Wrecking Ball";
}

LevelTutorial::Cells BoosterUseTutorial::TargetCells(InventoryType boosterType) {
    const Cells candidates = boosterType == InventoryType::Dice
                                 ? Block({0, 0}, {Level::Instance().Grid->Width - 1, DiceRowCount - 1})
                                 : Cells{boosterType == InventoryType::Hammer ? HammerCell : WreckingBallCell};
    Cells cells;
    for (const GridPoint cell : candidates) {
        const ItemBase* const item = ItemAt(cell);
        if (!item || (boosterType == InventoryType::Dice && item->ItemType != ItemType::CubeItem)) continue;
        if (boosterType != InventoryType::Hammer || item->CanBeUsedHammerBooster()) cells.push_back(cell);
    }
    return cells;
}

void BoosterUseTutorial::HighlightArea() {
    SetBoosterInterfaceLayer(SortingLayerUtils::TutorialLayerId);
    HighlightTarget();
    for (const GridPoint cell : TargetCells(_boosterType))
        PassTouches(cell, [this] {
            if (!std::exchange(_endTaskStarted, true)) Run(WaitAndEndTutorial());
        });
}

Routine BoosterUseTutorial::WaitAndEndTutorial() {
    HideHand();
    co_await NextFrame();  // the tap has yet to reach the board
    SetInputLock(true);
    co_await Seconds(0.2f);
    LowerItems();
    co_await Seconds(0.1f);
    SetBoosterInterfaceLayer(SortingLayerUtils::UiLayerId);
    DestroyTemporaryObjects();
    co_await Seconds(1.85f);
    End();
}

void BoosterUseTutorial::CleanUp() {
    SetBoosterInterfaceLayer(SortingLayerUtils::UiLayerId);
    if (BoosterService& boosters = BoosterService::Instance(); boosters.IsBoosterSelected()) {
        boosters.DeselectBooster();
        GamePlaySceneUI::Instance().BottomPanelController->EndBoosterTutorialMode(_boosterType);
    }
    GameTutorial::CleanUp();
}

void HammerUseTutorial::HighlightTarget() {
    LiftItem(*ItemAt(HammerCell));
    Dialog->ShowTutorialHand(true, PositionOf(HammerCell) + Vec3(0, -0.02f, 0), false);
}

void WreckingBallUseTutorial::HighlightTarget() {
    const Grid& grid = *Level::Instance().Grid;
    for (int x = 0; x < grid.Width; ++x)
        CreateHole("rounded_square_mask", PositionOf({x, WreckingBallCell.y}) + MaskOffset);
    for (int y = 0; y < grid.Height; ++y)
        CreateHole("tutorial_cube_mask_full", PositionOf({WreckingBallCell.x, y}) + MaskOffset,
                   y + 1 == grid.Height ? 0.2f : MaskCutoff);
    Dialog->ShowTutorialHand(true, PositionOf(WreckingBallCell), false);
}

void DiceUseTutorial::HighlightTarget() {
    // The border's tiles end in the middle of a row, so the last row needs its tiles once more, half a cell higher.
    const int width = Level::Instance().Grid->Width, lastRow = DiceRowCount - 1;
    BorderBuilder& border = BorderBuilder::Instance();
    KeepTemporary(border.CreateBorderMaskWithRect({0, 0}, {width, lastRow}));
    SceneObject* const upperHalf = border.CreateBorderMaskWithRect({0, lastRow}, {width, 0});
    upperHalf->SetPosition(upperHalf->Position() + Vec3(0, 0.5f, 0));
    KeepTemporary(upperHalf);
}
