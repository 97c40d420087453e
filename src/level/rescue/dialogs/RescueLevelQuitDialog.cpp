#include "level/rescue/dialogs/RescueLevelQuitDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "board/StateService.h"
#include "level/dialogs/ModeRetryDialog.h"
#include "level/rescue/RescueLevelService.h"

REGISTER_COMPONENT(RescueLevelQuitDialog);

void RescueLevelQuitDialog::Initialize() {
    PartyLevelQuitDialog::Initialize();
    // Between the end of the countdown and the retry dialog, quitting would end the level a second time.
    QuitButton->AssignLockCheck([] { return StateService::Instance().MainLoopLock.IsLocked(); });
}

void RescueLevelQuitDialog::BeforeQuit() { RescueLevelService::Instance().Abandon(); }

void RescueLevelQuitDialog::AfterQuit() { ModeRetryDialog::Open(); }
