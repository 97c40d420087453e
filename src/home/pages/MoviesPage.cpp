/*
 * Lists the films and plays one on request in place of the home scene's pages. The list is built
 * once and afterwards only refreshed. Watching takes a pair of routines: ShowEpisodeRoutine locks
 * input, closes the curtain, swaps the list for the film and waits for its end;
 * HideEpisodeRoutine, started by the close button, brings the list back. Starting one destroys the
 * other, so the locks and the watched flag live in fields, where they outlast the routine that set
 * them.
 */
#include "home/pages/MoviesPage.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/touch/ActionButton.h"
#include "episodes/HomeAccess.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/framework/EpisodeData.h"
#include "episodes/framework/EpisodeLoaderService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskService.h"
#include "home/MainSceneCurtain.h"
#include "home/MainSceneUI.h"
#include "home/pages/EpisodesPage.h"
#include "home/pages/MoviesEntry.h"
#include "home/pages/Pages.h"

REGISTER_COMPONENT(MoviesPage);

static constexpr float EntryStartPosition = -4.75f, EntrySpacing = 0.5f;
static constexpr int MovieCount = StarTaskDataService::MaxEpisodeNumber;

void MoviesPage::Describe(Description<MoviesPage>& d) {
    d.Base<MainScenePage>();
    FIELDS(_verticalScrollableArea, _scrollContent, _movieEntryPrefab, _movieContainer, _background, _closeButton);
}

// ---- the list ----

void MoviesPage::InitializeCurrentState() {
    if (!_allEntries.empty()) return UpdateMovieEntries();
    CreateEntries();
    _closeButton->AssignAction([this] { OnCloseButtonClick(); });
    FitToScreen();
    InitializePositionToCurrentEpisode();
}

void MoviesPage::CreateEntries() {
    // Runs from the highest number down, so later films stand above earlier ones.
    for (int episodeId = MovieCount; episodeId >= 1; --episodeId) {
        MoviesEntry* const entry = Instantiate(_movieEntryPrefab, _scrollContent->Object());
        entry->Initialize(episodeId, EpisodeData::GetEpisodeTitle(episodeId),
                          [this](int id) { OnMovieActionButtonClick(id); });
        // Initialize has already switched off the views that do not fit the film's state, so the
        // search includes inactive objects.
        entry->Object()->GetComponentBelow<ActionButton>(Inactive::Include)->TargetMask = _verticalScrollableArea.Get();
        const float pitch = entry->RectTransform->Size().y + EntrySpacing;
        // The entries added so far give the row: with entries 3 high the pitch is 3.5, so the
        // first lies at -4.75 and the second at -8.25.
        entry->Object()->SetLocalY(EntryStartPosition - pitch * float(_allEntries.size()));
        _scrollContent->AddChild(entry->RectTransform.Get(), false);
        _allEntries.push_back(entry);
    }
    _scrollContent->AddSpace(MovieCount * EntrySpacing);
}

void MoviesPage::FitToScreen() {
    const CameraService& camera = CameraService::Instance();
    _verticalScrollableArea->SetColliderSize({camera.ScreenWidth, _verticalScrollableArea->ColliderSize().y});
    Vec2 close(camera.ScreenWidth / 2 - 1, camera.GetTopPosition(false) - 1.99f);
    if (camera.Ratio <= AspectRatio::Ratio9x16) close.x -= 0.1f;
    if (camera.Ratio == AspectRatio::Ratio9x16) {
        close.y += 0.3f;
        _verticalScrollableArea->SetColliderSize({camera.ScreenWidth, 11.847f});
        _verticalScrollableArea->SetColliderOffset({0, -0.163f});
    }
    _closeButton->Object()->SetLocalPosition(close);
}

void MoviesPage::UpdateMovieEntries() {
    for (const Ref<MoviesEntry>& entry : _allEntries) entry->UpdateProgress();
    InitializePositionToCurrentEpisode();
}

void MoviesPage::InitializePositionToCurrentEpisode() {
    const int current = StarTaskService::Instance().CurrentEpisodeId;
    // The highest film is at the top; this also serves a current episode beyond the last film.
    if (current >= MovieCount) return _verticalScrollableArea->ScrollContentToTop();
    if (current == 1) return _verticalScrollableArea->ScrollContentToBottom();
    const float height = _movieEntryPrefab->RectTransform->Size().y;
    // Moves the content up by the rows above the current film: with entries 3 high and two later
    // films, 1.5 + 3.5 * 2 = 8.5.
    _scrollContent->Object()->SetLocalY(height / 2 + (height + EntrySpacing) * float(MovieCount - current));
}

// ---- watching a film ----

void MoviesPage::OnMovieActionButtonClick(int episodeId) {
    if (MainSceneUI::Instance().Pages->CurrentPageIndex != Pages::MoviesPageIndex) return;  // the page is sliding away
    Run(ShowEpisodeRoutine(episodeId));
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::ViewMovieButton;
}

void MoviesPage::OnCloseButtonClick() {
    UserFlowStatisticsService::Instance().CurrentAction =
        _isWatchedCompletely ? UserFlowAction::QuitMovieFinished : UserFlowAction::QuitMovieUnfinished;
    Run(HideEpisodeRoutine());
}

void MoviesPage::Run(Routine routine) {
    // Closing during a film destroys ShowEpisodeRoutine at its wait, so the lines after it do not
    // run and the film stays marked as unfinished.
    if (_movieLoadingTask) _movieLoadingTask->Destroy();
    _movieLoadingTask = Home::Start(std::move(routine));
}

Routine MoviesPage::ShowEpisodeRoutine(int episodeId) {
    const MainSceneUI& home = MainSceneUI::Instance();
    _isWatchedCompletely = false;
    // Held through the whole screening, until HideEpisodeRoutine has opened the curtain again.
    _inputLock = Home::UILock().Hold();
    _screeningLocks = MainSceneStateService::Instance().HoldAllButtonLocks();
    co_await home.MainSceneCurtain->PlayCloseRoutine(false);

    ShowList(false);
    // The input lock stays held during the film, so the close button must ignore it, or the player
    // could not leave.
    _closeButton->AssignLockCheck([] { return false; });
    CurrentBaseEpisode = EpisodeLoaderService::Instance().LoadEpisode(episodeId, _movieContainer.Get());
    CurrentBaseEpisode->Initialize(episodeId, home.Pages->EpisodesPage->PageWidth, EpisodeShowReason::DisplayMovie);
    co_await EpisodeLoaderService::ReleaseUnusedAssets();
    co_await home.MainSceneCurtain->PlayOpenRoutine(false);

    Signal ended;
    CurrentBaseEpisode->TriggerFinalMapAction(0, [ended]() mutable { ended.Set(); });
    UserFlowStatisticsService::Instance().SetCurrentState(UserFlowState::ViewMovie);
    co_await ended;
    _isWatchedCompletely = true;
    // A film left early does not get here, so HideEpisodeRoutine releases these locks as well.
    _screeningLocks.Release();
}

Routine MoviesPage::HideEpisodeRoutine() {
    const MainSceneUI& home = MainSceneUI::Instance();
    // The usual check comes back first: the input lock is still held, so a second click while the
    // curtain closes is refused.
    _closeButton->AssignLockCheck(ButtonBase::DefaultCheckInputIsLocked);
    co_await home.MainSceneCurtain->PlayCloseRoutine(false);

    // Done behind the closed curtain and before the release of unused assets, so that those of the
    // film can go too.
    Destroy(CurrentBaseEpisode->Object());
    ShowList(true);
    co_await EpisodeLoaderService::ReleaseUnusedAssets();
    co_await home.MainSceneCurtain->PlayOpenRoutine(false);

    _screeningLocks.Release();
    _inputLock.Release();
    UserFlowStatisticsService::Instance().SetCurrentState(UserFlowState::MoviesPage);
}

/// A film is drawn on the background layer, so everything that this page normally covers must make way too.
void MoviesPage::ShowList(bool show) {
    const MainSceneUI& home = MainSceneUI::Instance();
    PageTitle->SetActive(show);
    _background->SetActive(show);
    Container->SetActive(show);
    _closeButton->Object()->SetActive(!show);
    home.Pages->EpisodesPage->ShowContent(show);
    if (show) {
        const int shownId = StarTaskService::Instance().ShownEpisodeId;
        if (BaseEpisode* const shown = EpisodeLoaderService::Instance().GetEpisode(shownId))
            shown->RestoreCurrentState();
        home.Panels->PlayShowUIAnimation(false);
        home.Panels->PlayShowBottomPanelAnimation();
    } else {
        // The curtain is closed by now, so the frame can vanish at once; its return is animated.
        home.Panels->HideUI();
        home.Panels->HideBottomPanel();
    }
}
