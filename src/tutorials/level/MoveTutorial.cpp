#include "tutorials/level/MoveTutorial.h"

#include "app/camera/CameraService.h"
#include "app/ui/Sorting.h"
#include "level/ui/top/AbstractTopPanelController.h"
#include "tutorials/GameTutorialService.h"

MoveTutorial::MoveTutorial(DefaultTutorialDialog& dialog) : LevelTutorial(dialog) {
    dialog.Initialize(TutorialSizeState::NormalSpeech);
    dialog.SetTutorialText("Be careful! \nYou have limited number \nof moves for each level!");
    dialog.SetDialogPosition({0, CameraService::Instance().Ratio == AspectRatio::Ratio9x16 ? 3.45f : 4.75f, 0});
    dialog.ShowTutorialHand(false, {}, false);
    dialog.ShowTrianglePiece(true);
    dialog.SetTrianglePieceOffset(1.8f, 0);
    dialog.ShowContinueButton(true);
    dialog.SetContinueButtonAction(WhileRunning([this] { End(); }));
}

void MoveTutorial::HighlightArea() {
    TopPanel().SetMoveContainerSortingLayerId(SortingLayerUtils::TutorialLayerId);
    LiftOrvo();
}

void MoveTutorial::CleanUp() {
    MarkShown(GameTutorialService::DidShowMoveTutorialKey);
    TopPanel().SetMoveContainerSortingLayerId(SortingLayerUtils::UiLayerId);
}
