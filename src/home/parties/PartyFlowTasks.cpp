/*
 * Runs the steps of the home scene that follow a party: opening the party dialog again and flying
 * won coins or rewards to their places. The locks are local variables of the coroutines, so each
 * one stays held across the waits until its scope ends. Only the coin task looks at the scene
 * again after its animation, to decide whether the dialog may come back.
 */
#include "home/parties/PartyFlowTasks.h"

#include "app/dialog/DialogService.h"
#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/parties/PartyRewardAnimations.h"
#include "parties/coin/CoinPartyService.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "parties/tables/PartyDaos.h"

Routine ShowPartyDialogFlowTask::Run() {
    ReleaseButtons();
    MainSceneUI::Instance().Panels->ShowPartyDialog(false);
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
}

Routine CoinGainFromPartyFlowTask::Run() {
    // Leaves before a lock is taken or a coin is announced to the counter, so an empty gain
    // doesn't reopen the dialog either.
    if (_coinCount <= 0) co_return;
    MainSceneStateService& state = MainSceneStateService::Instance();
    const auto locks = state.HoldPageAndActionLocks();
    const Ref<Panels> panels = MainSceneUI::Instance().Panels;
    panels->TopPanel->CoinPanel->AddDelayedCoins(_coinCount);
    LogManager::LogInfo(LogTag::Party, Format("Claiming {0} coins", _coinCount));
    {
        // This hold ends with the inner block, before the dialog may reopen, while the page and
        // action locks last until the routine returns.
        const auto logic = state.LogicLock.Hold();
        co_await CoinPartyReward::StartCollectToSourceAnimation(_coinCount);
    }
    // The episode page isn't locked, so the player may have opened something meanwhile.
    if (panels && !DialogService::Instance().IsAnyActiveDialog() && !SceneManager::Instance().SceneChangeInProgress() &&
        CanPlayAgain())
        panels->ShowPartyDialog(false);
}

bool CoinGainFromPartyFlowTask::CanPlayAgain() const {
    if (Order == int(MainSceneFlowTaskOrder::CoinGainForCoinParty)) return CoinPartyService::Instance().CanPlayAgain();
    return LabyrinthPartyDao::Instance().GetLastLabyrinthStep(_labyrinthId) != LabyrinthPartyService::ClaimedState;
}

Routine PuzzlePartyRewardFlowTask::Run() {
    const auto locks = MainSceneStateService::Instance().HoldPageAndActionLocks();
    co_await PuzzlePartyRewardAnimation::Play(_rewardData);
}

Routine ReflexPartyRewardFlowTask::Run() {
    co_await Seconds(0.1f);
    const auto input = SceneManager::Instance().ActiveScene->GetInputManager()->UILock.Hold();
    co_await PuzzlePartyRewardAnimation::Play(_rewardData);
}
