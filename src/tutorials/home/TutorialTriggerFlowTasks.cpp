/*
 * Carries out a tutorial's turn in the home scene's flow, and supplies the locks and the logged
 * delay that the individual triggers choose from.
 */
#include "tutorials/home/TutorialTriggerFlowTasks.h"

#include "app/log/LogManager.h"
#include "home/MainSceneStateService.h"

Routine TutorialTriggerFlowTask::Run() {
    // Released before the trigger, so that the tutorial doesn't start with its own buttons locked
    // by this task.
    _locks.Release();
    Trigger(MainTutorialService::Instance());
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
}

LockHolds TutorialTriggerFlowTask::HoldLocks() const {
    return MainSceneStateService::Instance().HoldAllButtonLocksUntilTurn();
}

LockHolds TutorialTriggerFlowTask::HoldPageLocks() {
    MainSceneStateService& home = MainSceneStateService::Instance();
    return LockHolds(home.PageLock, home.EpisodePageLock);
}

bool TutorialTriggerFlowTask::IsPageLockHeldAtMostOnce() {
    return MainSceneStateService::Instance().PageLock.Count() <= 1;
}

// Not a coroutine itself: it logs when called, then hands back the base class's delay.
Routine TutorialTriggerFlowTask::LogAndDelay(const char* line) {
    LogManager::LogInfo(LogTag::Tutorial, line);
    return BaseMainSceneFlowTask::DelayBeforeRun();
}
