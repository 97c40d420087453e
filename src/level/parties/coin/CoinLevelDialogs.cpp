/*
 * Fits the quit and won dialogs to the coin party: the first warns about the try at stake, the
 * second passes the coins won to a flow task of the main scene.
 */
#include "level/parties/coin/CoinLevelDialogs.h"

#include "app/log/LogManager.h"
#include "engine/text/Text.h"
#include "home/parties/PartyFlowTasks.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "parties/coin/CoinPartyService.h"

REGISTER_COMPONENT(CoinPartyQuitDialog);
REGISTER_COMPONENT(CoinLevelWonDialog);

void CoinPartyQuitDialog::Describe(Description<CoinPartyQuitDialog>& d) {
    d.Base<AbstractLevelQuitDialog>();
    FIELD(Question);
}

void CoinPartyQuitDialog::Initialize() {
    ModeQuitDialog::Initialize();
    // This try was counted when the level began, so the party answers for the next one.
    const auto& party = CoinPartyService::Instance().CurrentCoinParty;
    // The question keeps its text without a party, or when the next entry is free and the party
    // isn't limited. A free but limited party still gets the warning.
    if (!party || (party->GetCurrentEntryCost() == 0 && !party->IsLimited())) return;
    Question->SetText(party->IsAvailable() ? "You will lose this try\nand its coins!"
                                           : "You will lose your last try\nand its coins!");
}

void CoinPartyQuitDialog::AfterQuit() {
    LogManager::LogInfo(LogTag::Level, "Quited from level.");
    LeaveForHome();
}

int CoinLevelWonDialog::CoinsWon() const { return LevelCoinPartyService::Instance().CurrentCoins; }

void CoinLevelWonDialog::AssignContinueAction() {
    // With 0 coins there is no gain to present, so no task is registered.
    if (CoinsWon() <= 0) return;
    std::make_shared<CoinGainFromPartyFlowTask>(MainSceneFlowTaskOrder::CoinGainForCoinParty, CoinsWon())
        ->Register({.checkAlreadyCompleted = true});
}
