#include "tutorials/home/AchievementButtonTutorial.h"

#include "app/ui/Sorting.h"
#include "event_ui/achievements/AchievementDisplay.h"
#include "event_ui/champions_league/ChampionsLeagueBackgroundController.h"
#include "event_ui/champions_league/ChampionsLeagueViewService.h"

void AchievementButtonTutorial::HighlightArea() {
    _display = ChampionsLeagueViewService::Instance().GetBackgroundController().AchievementDisplay;
    _display->InTutorialMode = true;
    _display->SetSortingLayer(SortingLayerUtils::TutorialLayerId);
    _display->SetTutorialAction(EndAction());
    _handDialog->ShowTutorialHand(true, _display->Object()->Position());
    Run(EndWithTheDisplay());
}

/// The league's background goes when the league ends.
Routine AchievementButtonTutorial::EndWithTheDisplay() {
    co_await While([this] { return _display && _display->Object()->IsActive(); });
    End();
}

void AchievementButtonTutorial::OnEnd() {
    if (!_display) return;
    _display->InTutorialMode = false;
    _display->SetSortingLayer(SortingLayerUtils::UiLayerId);
    _display->AssignDefaultAction();
}
