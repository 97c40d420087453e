#include "level/dialogs/NoPossibleMovesDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "board/boosters/PrelevelBoosterService.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/LifeService.h"

REGISTER_COMPONENT(NoPossibleMovesDialog);

void NoPossibleMovesDialog::Describe(Description<NoPossibleMovesDialog>& d) {
    d.Base<DialogBase>();
    FIELD(RestartButton);
}

void NoPossibleMovesDialog::Initialize() {
    RestartButton->AssignAction(UserFlowAction::RestartButton, OnRestartButtonClicked);
}

void NoPossibleMovesDialog::OnRestartButtonClicked() {
    // Spends the life that a main level has refunded; the player may continue even without one.
    if (LevelDataService::Instance().LevelType == LevelType::Main) LifeService::Instance().TryUseLife();
    PrelevelBoosterService::Instance().CreateSelectedBoostersInfo();
    Level::Instance().Retry();
}
