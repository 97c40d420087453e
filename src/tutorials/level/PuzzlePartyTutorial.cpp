/*
 * Leads through two steps: the move counter with a continue button, then the first move with a
 * hand on its cell. The tap on that cell stores that the tutorial was shown and ends it.
 */
#include "tutorials/level/PuzzlePartyTutorial.h"

#include "board/grid/BorderBuilder.h"
#include "level/ui/top/AbstractTopPanelController.h"
#include "tutorials/GameTutorialService.h"

static constexpr Vec3 ArrowOffset{0, -1.75f, 0};
static constexpr float ArrowScale = 0.6f;

PuzzlePartyTutorial::PuzzlePartyTutorial(DefaultTutorialDialog& dialog) : LevelTutorial(dialog), _dialog(&dialog) {
    dialog.Initialize(TutorialSizeState::NormalSpeech);
    dialog.SetTutorialText(
        "Welcome to <color=#8A2000>Party Hard!</color>\nYou have limited moves to\nsolve the puzzle.");
    dialog.SetSpeechDialogPosition(0.76f, -2.8f);
    dialog.ShowTutorialHand(false, {}, false);
    dialog.ShowTrianglePiece(true);
    dialog.ShowContinueButton(true);
    dialog.SetContinueButtonAction(WhileRunning([this] { PlayStep2(); }));
}

void PuzzlePartyTutorial::HighlightArea() {
    TopPanel().SetMoveContainerSortingLayerId(SortingLayerUtils::TutorialLayerId);
    LiftOrvo();
    _dialog->ShowTutorialArrow(true, TopPanel().MoveTextPosition() + ArrowOffset, 0, ArrowScale);
}

void PuzzlePartyTutorial::PlayStep2() {
    // Kept as temporary, so Close destroys the mask.
    KeepTemporary(BorderBuilder::Instance().CreateBorderMask());
    // CleanUp does this too, for a tutorial that closes during the first step. Orvo stays lifted
    // until Close.
    TopPanel().SetMoveContainerSortingLayerId(SortingLayerUtils::UiLayerId);
    _dialog->SetTutorialText("Let's solve the first puzzle\ntogether.");
    _dialog->ShowTutorialArrow(false);
    _dialog->ShowContinueButton(false);
    _dialog->ShowTutorialHand(true, PositionOf(FirstMove), true);
    PassTouches(FirstMove, [this] {
        // Stored only at this tap, so a tutorial that was skipped or left earlier isn't marked as
        // shown here.
        MarkShown(GameTutorialService::DidShowPuzzlePartyTutorialKey);
        End();
    });
}

void PuzzlePartyTutorial::CleanUp() { TopPanel().SetMoveContainerSortingLayerId(SortingLayerUtils::UiLayerId); }
