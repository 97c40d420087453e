/*
 * Hands the star and the coins over to the top bar: Run creates the win animation in the main
 * scene's scope, holds the page and action locks until the animation's routine ends, and registers
 * the amounts with both panels first.
 */
#include "home/rewards/StarAndCoinCollectFlowTask.h"

#include "app/resources/CreateFromTemplate.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/StarPanel.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/StarAndCoinWinAnimation.h"

Routine StarAndCoinCollectFlowTask::Run() {
    auto& animation =
        CreateFromTemplate<StarAndCoinWinAnimation>("UI/StarAndCoinWin", ScopeManager::MainSceneScope()->ScopeObject());
    const auto locks = MainSceneStateService::Instance().HoldPageAndActionLocks();
    const TopPanel& topPanel = *MainSceneUI::Instance().Panels->TopPanel;
    // Adds to what is already delayed, so a star that is still pending keeps its share.
    topPanel.StarPanel->SetDelayedStarAmount(topPanel.StarPanel->DelayedStarAmount() + 1);
    topPanel.CoinPanel->AddDelayedCoins(_coinAmount);
    co_await animation.StartCollectAnimations(_coinAmount);
}
