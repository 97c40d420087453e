#include "home/prompts/UpdateFlowTasks.h"

#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "device/HapticFeedbackService.h"
#include "home/prompts/ForcedUpdateUtils.h"
#include "home/prompts/UpdateDialogs.h"

Routine ForcedUpdateFlowTask::Run() {
    LogManager::LogWarning(LogTag::ForcedUpdate, "Main scene initialization interrupted because of forced update.");
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    // Otherwise the servers have withdrawn the demand since the scene opened, and it is about to open anew.
    if (ForcedUpdateUtils::IsForcedUpdateRequired()) ForcedUpdateUtils::ShowForcedUpdateDialog();
    while (true) co_await NextFrame();
}

Routine UpdateAvailableFlowTask::Run() {
    ReleaseButtons();
    OpenDialog<UpdateAvailableDialog>();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
}
