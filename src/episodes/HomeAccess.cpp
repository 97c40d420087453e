/*
 * Each call walks again from a scene singleton to the part it needs and keeps nothing, so a result
 * belongs to the scene that is open at that moment.
 */
#include "episodes/HomeAccess.h"

#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"
#include "episodes/task_ui/EpisodeProgressPanel.h"
#include "home/MainSceneUI.h"
#include "home/pages/MoviesPage.h"
#include "home/pages/Pages.h"
#include "home/panels/StarPanel.h"
#include "home/panels/TopPanel.h"

Panels& Home::GetPanels() { return *MainSceneUI::Instance().Panels; }
StarPanel& Home::GetStarPanel() { return *GetPanels().TopPanel->StarPanel; }
EpisodeProgressPanel& Home::GetProgressPanel() { return *GetPanels().EpisodeProgressPanel; }
MoviesPage& Home::GetMoviesPage() { return *MainSceneUI::Instance().Pages->MoviesPage; }
// This lock belongs to the input manager of whichever scene is active, not to MainSceneUI.
LockCounter& Home::UILock() { return SceneManager::Instance().ActiveScene->GetInputManager()->UILock; }

std::shared_ptr<Task> Home::Start(RoutineSource routine) {
    return MainSceneUI::Instance().Scope()->CreateTask(std::move(routine));
}
