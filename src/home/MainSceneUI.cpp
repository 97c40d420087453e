#include "home/MainSceneUI.h"

#include "analytics/UserFlowStatisticsService.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/LifeService.h"
#include "home/MainSceneCurtain.h"
#include "home/pages/Pages.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/panels/Panels.h"

REGISTER_COMPONENT(MainSceneUI);

void MainSceneUI::Describe(Description<MainSceneUI>& d) { FIELDS(Panels, Pages, MainSceneCurtain); }

void MainSceneUI::Initialize() {
    Panels->Initialize();
    Pages->Initialize();
    MainSceneCurtain->Initialize();
}

void MainSceneUI::ChangePage(int pageIndex, bool animated) {
    if (pageIndex == Pages->CurrentPageIndex) return;
    const int index = std::clamp(pageIndex, Pages::MoviesPageIndex, Pages::ShopPageIndex);
    const bool isNew = std::exchange(Pages->CurrentPageIndex, index) != index;  // a throw can pass the last page
    if (isNew) Pages->OnPageChangeStart.Raise();
    Pages->ChangePage(index, animated);
    Panels->BottomPanel->ChangePage(index, animated);
    UserFlowStatisticsService::Instance().SetCurrentState(Pages->GetCurrentUserFlowState());
}

/// Rewards in flight will never land, so clear the delayed amounts for the next home scene.
void MainSceneUI::OnDestroy() {
    if (!ScopeManager::IsScopeActive(ServiceScopeEnum::ApplicationScope)) return;
    if (auto* const lives = LifeService::Find()) lives->ClearIncomingUnlimitedLives();
    if (auto* const inbox = InboxService::Find()) inbox->ClearDelayedInboxLives();
}
