/*
 * Takes the won dialog's coin amount and tunnel count straight from the active run, and sends a
 * player who quits home. Nothing is copied here, so the run must still be active while the won
 * dialog is shown.
 */
#include "level/parties/labyrinth/LabyrinthLevelDialogs.h"

#include "app/log/LogManager.h"
#include "engine/text/Text.h"
#include "engine/util/Format.h"
#include "home/parties/PartyFlowTasks.h"
#include "parties/labyrinth/LabyrinthPartyService.h"

REGISTER_COMPONENT(LabyrinthPartyQuitDialog);
REGISTER_COMPONENT(LabyrinthLevelRetryDialog);
REGISTER_COMPONENT(LabyrinthLevelWonDialog);

static const LabyrinthParty& Run() { return *LabyrinthPartyService::Instance().ActiveLabyrinth; }

void LabyrinthPartyQuitDialog::AfterQuit() {
    LogManager::LogInfo(LogTag::Labyrinth, "Quited from level.");
    LeaveForHome();
}

int LabyrinthLevelWonDialog::CoinsWon() const { return Run().CurrentCollectedGold; }

void LabyrinthLevelWonDialog::AnimateReward() {
    // The stage starts at 0 and rises by one with each passed tunnel, so it doubles as the number
    // completed: 1 gives "1 tunnel", 3 gives "3 tunnels".
    const int tunnels = Run().CurrentStage;
    InfoText->SetText(Run().ReachedToEndSuccessfully()
                          ? "Thanks for completing all tunnels!"
                          : Format("Thanks for completing {0} {1}!", tunnels, tunnels == 1 ? "tunnel" : "tunnels"));
    CoinPrizeWonDialog::AnimateReward();
}

void LabyrinthLevelWonDialog::AssignContinueAction() {
    // Without gold, no coin-gain task is registered.
    if (CoinsWon() <= 0) return;
    std::make_shared<CoinGainFromPartyFlowTask>(MainSceneFlowTaskOrder::CoinGainForLabyrinthParty, CoinsWon(), Run().Id)
        ->Register({.checkAlreadyCompleted = true});
}
