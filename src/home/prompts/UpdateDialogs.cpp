/*
 * Sets up two dialogs whose buttons record the press and open the store page. Neither button
 * closes its dialog, so the player finds it still open on returning from the store.
 */
#include "home/prompts/UpdateDialogs.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/platform/Constants.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/platform/Device.h"

REGISTER_COMPONENT(ForcedUpdateDialog);
REGISTER_COMPONENT(UpdateAvailableDialog);

void ForcedUpdateDialog::Describe(Description<ForcedUpdateDialog>& d) {
    d.Base<DialogBase>();
    FIELD(UpdateButton);
}

void ForcedUpdateDialog::Initialize() {
    UpdateButton->AssignLockCheck([] { return false; });  // it also opens over a film, which locks the interface
    // `ForcedUpdateUtils` closes this dialog once a received minimum version no longer exceeds the
    // game's.
    UpdateButton->AssignAction([] {
        UserFlowStatisticsService::Instance().ExceptionalForcedUpdateButton();
        Device::OpenAddress(Constants::StoreUrl());
    });
}

void UpdateAvailableDialog::Describe(Description<UpdateAvailableDialog>& d) {
    d.Base<DialogBase>();
    FIELD(UpdateButton);
}

void UpdateAvailableDialog::Initialize() {
    // Unlike above, no lock check is assigned, so this button keeps its default one.
    UpdateButton->AssignAction([] {
        UserFlowStatisticsService::Instance().ExceptionalUpdateAvailableButton();
        Device::OpenAddress(Constants::StoreUrl());
    });
}
