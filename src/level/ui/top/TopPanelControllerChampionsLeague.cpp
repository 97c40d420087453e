#include "level/ui/top/TopPanelControllerChampionsLeague.h"

#include "engine/text/Text.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "level/ui/PanelSorting.h"

REGISTER_COMPONENT(TopPanelControllerChampionsLeague);

void TopPanelControllerChampionsLeague::Describe(Description<TopPanelControllerChampionsLeague>& d) {
    d.Base<TopPanelControllerMain>();
    FIELDS(WinStreakText, TutorialMask);
}

void TopPanelControllerChampionsLeague::SetWinStreakText() {
    const std::string text = Format("x{0}", ChampionsLeagueEventService::Instance().GetProgressToGain());
    WinStreakText->SetText(text);
    for (Text* const copy : TutorialMask->GetComponentsBelow<Text>(Inactive::Include)) copy->SetText(text);
}

void TopPanelControllerChampionsLeague::SetTutorialMaskSortingLayer(int layerId) {
    PanelSorting::SetLayer(*TutorialMask, layerId, Inactive::Include);
}
