/*
 * Fades the beaver in the top panel out while this component is enabled and back in afterwards;
 * without such a panel it does nothing.
 */
#include "level/dialogs/quit/PeekingOrvo.h"

#include "level/GamePlaySceneUI.h"

REGISTER_COMPONENT(PeekingOrvo);

static constexpr float FadeDuration = 0.12f;

void PeekingOrvo::ShowInTopPanel(bool show) {
    const GamePlaySceneUI* const ui = GamePlaySceneUI::Find();
    if (!ui || !ui->TopPanelController || !ui->TopPanelController->OrvoBeaver) return;
    _fade.Kill();
    _fade = FadeBelowTo(ui->TopPanelController->OrvoBeaver, show ? 1 : 0, FadeDuration);
}
