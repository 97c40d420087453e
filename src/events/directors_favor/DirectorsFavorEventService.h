#pragma once

#include "app/scopes/ServiceScope.h"
#include "events/LiveEvent.h"
#include "events/directors_favor/DirectorsFavorEventDao.h"

/// Special items at the start of a level, for levels won in a row. The streak is the event's state, from -1 to 2. It is
/// stored as -1 while a level is played, so that only a win keeps it.
class DirectorsFavorEventService final : public ApplicationScoped<DirectorsFavorEventService>, public LiveEvent {
public:
    static constexpr int InitialState = DirectorsFavorEventEntity::NoState;
    static constexpr int MinLevel = 19;
    static constexpr int MaximumDialogShownCount = 2;

    void OnMainSceneInitialize() override;
    void OnUserChanged() override { ReadCurrentEvent(); }
    void OnInfoSuccess(const EventList<DirectorsFavorEventEntity>& events);

    bool IsEventAvailable() const;
    int State() const;
    int64_t RemainingTime() const;
    EventList<DirectorsFavorEventEntity> GetUpcomingDirectorsFavorEvents() const;

    // ---- around a level ----
    void OnLevelStart();
    /// For levels in which the favor does not count.
    void CleanCachedState() { _cachedStateBeforeLevelStart = InitialState; }
    int CachedStateBeforeLevelStart() const { return _cachedStateBeforeLevelStart; }
    /// Returns the item types that the level starts with.
    std::vector<int> GetRewards() const;
    /// Returns true if quitting the level would end a streak.
    bool ShouldShowEventWarning() const override;
    void IncreaseState();
    /// For a level that ends without a possible move.
    void RestoreState();
    void OnLevelWinDialogAnimation() override;

    // ---- the dialog that opens by itself ----
    bool ShouldShowEventDialogAutomatically() const;
    void ShowEventDialogFromFlow();

private:
    // ---- called by `LiveEvents` only ----
    void OnEntriesReceived(const Entries& entries) override;
    void OnBeforeBoosters() override { OnLevelStart(); }
    void OnWin() override;
    void AddLevelEndData(Json& json, bool isMainLevel) const override;

    void ReadCurrentEvent();
    void SetState(int state);
    void TryShowEventDialogAutomatically();

    std::shared_ptr<DirectorsFavorEventEntity> _currentEvent;
    int _cachedStateBeforeLevelStart = InitialState;
};
