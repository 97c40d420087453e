#include "home/MainSceneStateService.h"

#include "app/flow/FlowTaskService.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"

bool MainSceneStateService::ArePagesLocked() const {
    const bool isEpisodePageShown = MainSceneUI::Instance().Pages->CurrentPageIndex == Pages::EpisodePageIndex;
    return PageLock.IsLocked(isEpisodePageShown ? 0 : _waitingTasks.Count());
}

LockCounter& MainSceneStateService::FlowTaskConsumeLock() const {
    return FlowTaskService::Instance().GetConsumeLock(FlowTaskLaneType::MainScene);
}
