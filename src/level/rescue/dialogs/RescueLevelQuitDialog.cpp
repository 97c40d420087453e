/*
 * Stops the countdown and the riser before a rescue level is given up, then opens the retry
 * dialog.
 */
#include "level/rescue/dialogs/RescueLevelQuitDialog.h"

#include "level/dialogs/ModeRetryDialog.h"
#include "level/rescue/RescueLevelService.h"

REGISTER_COMPONENT(RescueLevelQuitDialog);

void RescueLevelQuitDialog::BeforeQuit() { RescueLevelService::Instance().Abandon(); }

void RescueLevelQuitDialog::AfterQuit() { ModeRetryDialog::Open(); }
