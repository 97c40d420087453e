/*
 * Fills one row of the film list and keeps it in step with the player's progress. Initialize sets
 * what stays fixed, such as the titles and the button, and ends with UpdateProgress, which can be
 * called again whenever the tasks move on.
 */
#include "home/pages/MoviesEntry.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/touch/ActionButton.h"
#include "episodes/task_ui/BarFill.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskService.h"

REGISTER_COMPONENT(MoviesEntry);

static constexpr float ProgressBarWidth = 4.22f;

void MoviesEntry::Describe(Description<MoviesEntry>& d) {
    FIELDS(RectTransform, _header, _title, _thumbnail, _progressFill, _unlockedView, _lockedView, _progressBar,
           _viewPanel, _seperator, _progressText, _actionButton);
}

void MoviesEntry::Initialize(int episodeId, const std::string& episodeTitle, std::function<void(int)> onButtonClick) {
    _episodeId = episodeId;
    Object()->SetName(Format("Movie{0}", episodeId));
    for (const Ref<Text>& text : _header) text->SetText(Format("Movie {0}", episodeId));
    for (const Ref<Text>& text : _title) text->SetText(episodeTitle);
    _actionButton->AssignAction([episodeId, onButtonClick = std::move(onButtonClick)] { onButtonClick(episodeId); });
    // The highest episode gets no separator; the movies page puts it at the top of its list.
    _seperator->SetActive(episodeId != StarTaskDataService::MaxEpisodeNumber);
    UpdateProgress();
}

void MoviesEntry::UpdateProgress() {
    const StarTaskService& tasks = StarTaskService::Instance();
    // With episode 5 current, 6 is locked, 5 shows its progress bar and 4 the view panel.
    const bool isLocked = _episodeId > tasks.CurrentEpisodeId, isCurrent = _episodeId == tasks.CurrentEpisodeId;
    _thumbnail->SetSprite(ResourcesService::Instance().GetMovieThumbnailSprite(_episodeId, isLocked));
    _lockedView->SetActive(isLocked);
    _unlockedView->SetActive(!isLocked);
    _progressBar->SetActive(isCurrent);
    _viewPanel->SetActive(!isLocked && !isCurrent);
    if (!isCurrent) return;
    const int done = tasks.GetProgressPanelData().CurrentActionCount, count = int(tasks.ShownEpisodeTasks.size());
    _progressText->SetText(Format("{0}/{1}", done, count));
    // With 3 of 4 tasks done the bar is 4.22 * 3 / 4 = 3.165 wide.
    SetBarWidth(*_progressFill, ProgressBarWidth * float(done) / float(count));
}
