/*
 * Ties the dialogs to the party: a retry goes to PuzzleService before the shared retry, and
 * continuing after a win registers a flow task that carries the rewards.
 */
#include "level/parties/puzzle/PuzzleLevelDialogs.h"

#include "home/parties/PartyFlowTasks.h"
#include "parties/puzzle/PuzzleService.h"

REGISTER_COMPONENT(PuzzleLevelQuitDialog);
REGISTER_COMPONENT(PuzzleLevelRetryDialog);
REGISTER_COMPONENT(PuzzleLevelWonDialog);

void PuzzleLevelRetryDialog::Retry() {
    PuzzleService::Instance().RetryCurrentPuzzle();
    ModeRetryDialog::Retry();
}

void PuzzleLevelWonDialog::AssignContinueAction() {
    std::make_shared<PuzzlePartyRewardFlowTask>(PuzzleService::PuzzleRewardData())
        ->Register({.checkAlreadyCompleted = true});
}
