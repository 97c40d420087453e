/*
 * Creates, initializes and shows the league's tutorial, in that order, and records through the
 * tutorial service that it was shown.
 */
#include "event_ui/champions_league/ChampionsLeagueTutorialDialog.h"

#include "app/dialog/DialogService.h"
#include "tutorials/MainTutorialService.h"

REGISTER_COMPONENT(ChampionsLeagueTutorialDialog);

void ChampionsLeagueTutorialDialog::Open(ShowOptions options) {
    auto* const dialog = DialogService::Instance().CreateDialog<ChampionsLeagueTutorialDialog>();
    if (!dialog) return;
    dialog->Initialize();
    // This replaces the caller's modalAlpha; the other options pass through.
    options.modalAlpha = BackdropAlpha;
    dialog->Show(options);
}

void ChampionsLeagueTutorialDialog::SetTutorialShown() { MainTutorialService::SetChampionsLeagueTutorial(); }
