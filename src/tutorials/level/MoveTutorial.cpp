/*
 * Sets up the whole dialog in the constructor, lifts the move counter and Orvo when shown, and
 * ends on the continue button.
 */
#include "tutorials/level/MoveTutorial.h"

#include "app/ui/Sorting.h"
#include "level/ui/top/AbstractTopPanelController.h"
#include "tutorials/GameTutorialService.h"

MoveTutorial::MoveTutorial(DefaultTutorialDialog& dialog) : LevelTutorial(dialog) {
    dialog.Initialize(TutorialSizeState::NormalSpeech);
    dialog.SetTutorialText("Be careful! \nYou have a limited number \nof moves for each level!");
    dialog.SetSpeechDialogPosition(0, -2.9f);
    dialog.ShowTutorialHand(false, {}, false);
    dialog.ShowTrianglePiece(true);
    dialog.SetTrianglePieceOffset(0.76f, 0);
    dialog.ShowContinueButton(true);
    dialog.SetContinueButtonAction(WhileRunning([this] { End(); }));
}

void MoveTutorial::HighlightArea() {
    TopPanel().SetMoveContainerSortingLayerId(SortingLayerUtils::TutorialLayerId);
    LiftOrvo();
}

// Orvo isn't put back here, since Close lowers what LiftOrvo lifted.
void MoveTutorial::CleanUp() { TopPanel().SetMoveContainerSortingLayerId(SortingLayerUtils::UiLayerId); }

// Stored on any close, so leaving the level midway also counts as shown.
void MoveTutorial::OnClosed() { MarkShown(GameTutorialService::DidShowMoveTutorialKey); }
