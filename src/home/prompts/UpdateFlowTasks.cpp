#include "home/prompts/UpdateFlowTasks.h"

#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "device/HapticFeedbackService.h"
#include "home/MainSceneStateService.h"
#include "home/prompts/ForcedUpdateUtils.h"
#include "home/prompts/UpdateDialogs.h"

Routine ForcedUpdateFlowTask::Run() {
    LogManager::LogWarning(LogTag::ForcedUpdate, "Main scene initialization interrupted because of forced update.");
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    ForcedUpdateUtils::ShowForcedUpdateDialog();
    while (true) co_await NextFrame();
}

void UpdateAvailableFlowTask::OnLaneStarted() { _buttonLocks = MainSceneStateService::Instance().HoldAllButtonLocks(); }

Routine UpdateAvailableFlowTask::Run() {
    _buttonLocks.Release();
    OpenDialog<UpdateAvailableDialog>();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
}
