/*
 * Plays the coin animation under the home scope, with page and action locks held by a local until
 * the routine ends.
 */
#include "home/rewards/CoinCollectFlowTask.h"

#include "app/resources/CreateFromTemplate.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/StarAndCoinWinAnimation.h"

Routine CoinCollectFlowTask::Run() {
    const auto locks = MainSceneStateService::Instance().HoldPageAndActionLocks();
    auto& animation =
        CreateFromTemplate<StarAndCoinWinAnimation>("UI/StarAndCoinWin", ScopeManager::MainSceneScope()->ScopeObject());
    // The counter has to hold the amount back before the first coin lands and releases its share.
    MainSceneUI::Instance().Panels->TopPanel->CoinPanel->AddDelayedCoins(_coinAmount);
    co_await animation.StartCoinCollectAnimation(_coinAmount);
}
