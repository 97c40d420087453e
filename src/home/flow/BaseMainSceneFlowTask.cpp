#include "home/flow/BaseMainSceneFlowTask.h"

#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "app/util/RoutineConstants.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"

static void Log(const char* line) { LogManager::LogInfo(LogTag::FlowTask, line); }

Routine BaseMainSceneFlowTask::BeforeRun() {
    co_await WaitUntilEpisodePageIsAvailable();
    co_await DelayBeforeRun();
    co_await WaitUntilEpisodePageIsAvailable();  // the back key may have opened a dialog meanwhile
}

std::optional<Wait> BaseMainSceneFlowTask::DelayBeforeRunSeconds() const { return RoutineConstants::OneSecond; }

Routine BaseMainSceneFlowTask::DelayBeforeRun() {
    const std::optional<Wait> delay = DelayBeforeRunSeconds();
    if (!delay) co_return;
    const auto locks = MainSceneStateService::Instance().HoldPageAndActionLocks();
    co_await *delay;
}

Routine BaseMainSceneFlowTask::WaitUntilEpisodePageIsAvailable() {
    // Recheck after each wait, until all three conditions hold in the same frame.
    while (true) {
        const Ref<Pages> pages = MainSceneUI::Instance().Pages;
        if (pages->CurrentPageIndex != Pages::EpisodePageIndex) {
            Log("Episode page is not selected, waiting until episode page is active.");
            co_await Pages::WaitUntilPageIsSet(pages, Pages::EpisodePageIndex);
            Log("Episode page is active, resuming wait check.");
        } else if (DialogService::Instance().IsAnyActiveDialog()) {
            Log("There is another active dialog, waiting until there are no active dialogs.");
            co_await DialogService::Instance().WaitUntilAllDialogsClosed();
            Log("All dialogs are closed, resuming wait check.");
        } else if (MainSceneStateService::Instance().LogicLock.IsLocked()) {
            Log("The logic lock is locked, waiting until unlock.");
            co_await While([] { return MainSceneStateService::Instance().LogicLock.IsLocked(); });
        } else {
            co_return;
        }
    }
}

void BaseMainSceneFlowTask::DefaultLockIncrease() {
    if (ScopeManager::IsScopeActive(ServiceScopeEnum::MainSceneScope))
        MainSceneStateService::Instance().IncreaseAllButtonLocks();
}
void BaseMainSceneFlowTask::DefaultLockDecrease() {
    if (ScopeManager::IsScopeActive(ServiceScopeEnum::MainSceneScope))
        MainSceneStateService::Instance().DecreaseAllButtonLocks();
}
