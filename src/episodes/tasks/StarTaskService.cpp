#include "episodes/tasks/StarTaskService.h"

#include "app/log/LogManager.h"
#include "data/inventory/InventoryService.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/tasks/StarTaskDataService.h"

void StarTaskService::Initialize() {
    InitializeCurrentState(false);
    EpisodeService::Instance().InitializeCurrentState();
}

void StarTaskService::InitializeCurrentState(bool isCelebrationActive) {
    if (IsCelebrationPending() && !isCelebrationActive) return;
    CurrentEpisodeId = std::max(1, InventoryService::Instance().CurrentEpisodeId());
    ShownEpisodeId = std::min(CurrentEpisodeId, StarTaskDataService::MaxEpisodeNumber);
    ShownEpisodeTasks = StarTaskDataService::GetEpisodeCards(ShownEpisodeId);
    _activeTasks.clear();
    for (const StarActionData& task : ShownEpisodeTasks)
        if (task.State() == StarActionState::Available) _activeTasks.push_back(&task);
}

bool StarTaskService::IsCelebrationPending() const {
    return CurrentEpisodeId != -1 && CurrentEpisodeId < InventoryService::Instance().CurrentEpisodeId();
}

// ---- progress ----

int StarTaskService::GetCurrentStarAmount() const { return InventoryService::Instance().TaskStarCount(); }

const StarActionData* StarTaskService::GetCurrentDoneAction() const {
    const StarActionData* last = nullptr;
    for (const StarActionData& task : ShownEpisodeTasks)
        if (task.Done()) last = &task;
    return last;
}

int StarTaskService::GetCompletedTaskCount() const {
    return int(std::ranges::count_if(ShownEpisodeTasks, &StarActionData::Done));
}

bool StarTaskService::IsAllTasksCompleted() const { return std::ranges::all_of(ShownEpisodeTasks, &StarActionData::Done); }

bool StarTaskService::CanMoveToNextMovie() const {
    int stars = GetCurrentStarAmount();
    for (const StarActionData& task : ShownEpisodeTasks)
        if (!task.Done()) stars -= task.StarAmount;
    return stars >= 0;
}

int StarTaskService::GetSetIndex(int episodeId, int actionIndex) {
    const std::vector<StarGiftData>& gifts = StarTaskDataService::GetEpisodeGifts(episodeId);
    for (size_t i = 0; i < gifts.size(); ++i)
        if (gifts[i].Position > actionIndex) return int(i);
    LogManager::LogError(LogTag::DidaRuvu,
                         Format("Could not find action id:{0} in episode:{1}", actionIndex, episodeId));
    return 0;
}

StarTaskDialogData StarTaskService::GetDialogData() const {
    return {.MovieName = EpisodeService::GetEpisodeName(ShownEpisodeId),
            .CurrentActionCount = GetCompletedTaskCount(),
            .AvailableActionCount = int(ShownEpisodeTasks.size()),
            .Gifts = StarTaskDataService::GetEpisodeGifts(ShownEpisodeId),
            .ActiveTasks = _activeTasks,
            .LastActiveTasks = _lastActiveTasks};
}

StarTaskProgressPanelData StarTaskService::GetProgressPanelData() const {
    return {.CurrentEpisode = ShownEpisodeId,
            .CurrentActionCount = IsCelebrationPending() ? int(ShownEpisodeTasks.size()) : GetCompletedTaskCount(),
            .Gifts = StarTaskDataService::GetEpisodeGifts(ShownEpisodeId)};
}
