#pragma once

#include "app/scopes/Task.h"
#include "app/util/LockHolds.h"
#include "engine/assets/Template.h"
#include "home/pages/MainScenePage.h"

class ActionButton;
class BaseEpisode;
class DefaultScrollContent;
class MoviesEntry;
class VerticalScrollableArea;

/// All films, the newest at the top. A finished one is replayed in the page itself, behind the curtain.
class MoviesPage final : public MainScenePage {
public:
    static void Describe(Description<MoviesPage>& d);

    Ref<BaseEpisode> CurrentBaseEpisode;  // the film that is being shown, or null

    /// Builds the list. Later calls only refresh it.
    void InitializeCurrentState();
    void UpdateMovieEntries();

private:
    void CreateEntries();
    void FitToScreen();
    void InitializePositionToCurrentEpisode();
    void OnMovieActionButtonClick(int episodeId);
    void OnCloseButtonClick();
    void Run(Routine routine);
    Routine ShowEpisodeRoutine(int episodeId);
    Routine HideEpisodeRoutine();
    void ShowList(bool show);

    Ref<VerticalScrollableArea> _verticalScrollableArea;
    Ref<DefaultScrollContent> _scrollContent;
    Template<MoviesEntry> _movieEntryPrefab;
    Ref<SceneObject> _movieContainer, _background;
    Ref<ActionButton> _closeButton;

    std::vector<Ref<MoviesEntry>> _allEntries;
    std::shared_ptr<Task> _movieLoadingTask;
    LockHold _inputLock;        // until the list is back
    LockHolds _screeningLocks;  // until the film ends or is closed
    bool _isWatchedCompletely = false;
};
