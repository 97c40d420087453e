/*
 * Switches the home scene between star tasks and the league's background on the episodes page. The
 * controller reference doubles as the on/off flag, so Enable and Disable can be called repeatedly:
 * the background and star tasks change only when the flag does. The play button is refreshed on
 * each call, even if the view stays as it is.
 */
#include "event_ui/champions_league/ChampionsLeagueViewService.h"

#include "app/resources/CreateFromTemplate.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "event_ui/champions_league/ChampionsLeagueBackgroundController.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "home/MainSceneUI.h"
#include "home/pages/EpisodesPage.h"
#include "home/pages/Pages.h"
#include "home/panels/MainScenePlayButtonService.h"
#include "home/panels/Panels.h"
#include "home/panels/StarPanel.h"
#include "home/panels/TopPanel.h"

using Background = ChampionsLeagueBackgroundController;

static void SetStarTasksAvailable(bool available) {
    StarTaskButtonService::Instance().SetVisibility(available);
    MainSceneUI::Instance().Panels->TopPanel->StarPanel->Enable(available);
}

void ChampionsLeagueViewService::Initialize() {
    ChampionsLeagueEventService& league = ChampionsLeagueEventService::Instance();
    if (league.IsPlayingOrWaitingForClaimChampionsLeague()) Enable();
}

void ChampionsLeagueViewService::Enable() {
    MainScenePlayButtonService::Instance().UpdateButtonState();
    if (_backgroundController) return;
    _backgroundController = &CreateFromTemplate<Background>(Background::TemplatePath,
                                                            MainSceneUI::Instance().Pages->EpisodesPage->Object());
    _backgroundController->Initialize();
    SetStarTasksAvailable(false);
}

void ChampionsLeagueViewService::Disable() {
    MainScenePlayButtonService::Instance().UpdateButtonState();
    // The exchange below clears the reference as it passes the object to Destroy, so a later
    // Enable builds a new background.
    if (!_backgroundController) return;
    ::Destroy(std::exchange(_backgroundController, {})->Object());
    SetStarTasksAvailable(true);
}

// Enable sets the reference, so the result can be dereferenced. Don't keep it past Disable, which
// destroys the object.
Background& ChampionsLeagueViewService::GetBackgroundController() {
    if (!_backgroundController) Enable();
    return *_backgroundController;
}
