#include "tutorials/home/EpisodeCompleteTutorial.h"

#include "app/ui/Sorting.h"
#include "data/stores/UserPropertiesDao.h"
#include "episodes/HomeAccess.h"
#include "episodes/task_ui/EpisodeProgressPanel.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "tutorials/MainTutorialService.h"

static constexpr Vec3 ArrowOffset{0, 2.85f, 0}, TextOffset{0, 7.2f, 0};  // from the panel
static constexpr float FontSize = 4.8f;

EpisodeCompleteTutorial::EpisodeCompleteTutorial(DefaultTutorialDialog& dialog)
    : HomeTutorial(dialog), _tutorialDialog(&dialog) {
    dialog.SetDialogSize(3);
    dialog.ShowTrianglePiece(false);
    dialog.SetTutorialText("Congratulations! You completed\nall the tasks and here is your\nfirst reward chest!");
    dialog.SetTutorialTextFontSize(FontSize);
    dialog.ShowContinueButton(true);
    dialog.SetContinueButtonText("Got it!");
    dialog.SetContinueButtonAction(EndAction());
}

void EpisodeCompleteTutorial::HighlightArea() {
    Home::GetPanels().SetEpisodeProgressPanelSortingLayer(SortingLayerUtils::TutorialLayerId);
    _chestHold = StarTaskButtonService::Instance().ActiveTaskCounter.Hold();
    const Vec3 panel = Home::GetProgressPanel().Object()->Position();
    _tutorialDialog->ShowTutorialArrow(true, panel + ArrowOffset, 180);
    _tutorialDialog->SetDialogPosition(panel + TextOffset);
}

void EpisodeCompleteTutorial::OnEnd() {
    Home::GetPanels().SetEpisodeProgressPanelSortingLayer(SortingLayerUtils::UiLayerId);
    _chestHold.Release();
    UserPropertiesDao::Instance().SetKey(MainTutorialService::DidShowEpisodeCompleteTutorialKey, "1");
}
