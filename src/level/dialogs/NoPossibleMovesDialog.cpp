#include "level/dialogs/NoPossibleMovesDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "board/boosters/PrelevelBoosterService.h"
#include "data/inventory/LifeService.h"
#include "level/GamePlaySceneUI.h"

REGISTER_COMPONENT(NoPossibleMovesDialog);

void NoPossibleMovesDialog::Describe(Description<NoPossibleMovesDialog>& d) {
    d.Base<DialogBase>();
    FIELD(RestartButton);
}

void NoPossibleMovesDialog::Initialize() {
    RestartButton->AssignAction(UserFlowAction::RestartButton, OnRestartButtonClicked);
}

void NoPossibleMovesDialog::OnRestartButtonClicked() {
    LifeService::Instance().TryUseLife();  // spends the refunded life; the player may continue even without one
    if (const auto& panel = GamePlaySceneUI::Instance().BottomPanelController) panel->UpdateBoosterText();
    PrelevelBoosterService::Instance().CreateSelectedBoostersInfo();
    Level::Instance().Retry();
}
