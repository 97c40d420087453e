/*
 * Shows one message with a continue button as the way on, and keeps the top panel above the
 * backdrop around it. HighlightArea reports the start to RescueLevelService and raises the panel,
 * and CleanUp lowers it. OnEnded raises it once more and leaves the last lowering to a callback.
 */
#include "tutorials/level/RescueLevelTutorial.h"

#include "app/ui/Sorting.h"
#include "board/loading/LevelDataService.h"
#include "level/rescue/RescueLevelService.h"
#include "level/ui/top/AbstractTopPanelController.h"
#include "tutorials/GameTutorialService.h"

RescueLevelTutorial::RescueLevelTutorial(DefaultTutorialDialog& dialog) : LevelTutorial(dialog) {
    const bool isLava = RescueLevelService::Instance().LevelTheme == RescueLevelTheme::Lava;
    dialog.SetTutorialText(Format("Collect the {0} to save Orvo\nbefore time runs out!", isLava ? "totems" : "keys"));
    dialog.SetDialogPosition({0, -3, 0});  // below the first level's keys, above Orvo
    dialog.ShowTutorialHand(false, {}, false);
    dialog.ShowTrianglePiece(false);
    dialog.ShowContinueButton(true);
    dialog.SetContinueButtonAction(WhileRunning([this] { End(); }));
}

void RescueLevelTutorial::HighlightArea() {
    RescueLevelService::Instance().OnTutorialStarted();
    TopPanel().SetSortingLayerId(SortingLayerUtils::TutorialLayerId);
}

void RescueLevelTutorial::CleanUp() { TopPanel().SetSortingLayerId(SortingLayerUtils::UiLayerId); }

void RescueLevelTutorial::OnClosed() { MarkShown(GameTutorialService::DidShowRescueLevelTutorialKey); }

void RescueLevelTutorial::OnEnded() {
    // The panel stays above the fading backdrop while its clock winds back.
    TopPanel().SetSortingLayerId(SortingLayerUtils::TutorialLayerId);
    // Both the level service and the session scope get this callback, so it may run twice; setting
    // the same layer again changes nothing. WhileAlive ties it to the panel, which may be gone by
    // then.
    const auto lower = TopPanel().WhileAlive([] { TopPanel().SetSortingLayerId(SortingLayerUtils::UiLayerId); });
    RescueLevelService::Instance().OnTutorialFinished(lower);
    ScopeManager::LevelSessionScope()->RegisterOnDestroy(lower);  // the attempt may end first
}
