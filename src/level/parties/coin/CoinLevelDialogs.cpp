#include "level/parties/coin/CoinLevelDialogs.h"

#include "app/log/LogManager.h"
#include "home/parties/PartyFlowTasks.h"
#include "level/parties/coin/LevelCoinPartyService.h"

REGISTER_COMPONENT(CoinPartyQuitDialog);
REGISTER_COMPONENT(CoinLevelWonDialog);

void CoinPartyQuitDialog::AfterQuit() {
    LogManager::LogInfo(LogTag::Level, "Quited from level.");
    LeaveForHome();
}

int CoinLevelWonDialog::CoinsWon() const { return LevelCoinPartyService::Instance().CurrentCoins; }

void CoinLevelWonDialog::AssignContinueAction() {
    if (CoinsWon() <= 0) return;
    std::make_shared<CoinGainFromPartyFlowTask>(MainSceneFlowTaskOrder::CoinGainForCoinParty, CoinsWon())
        ->Register({.checkAlreadyCompleted = true});
}
