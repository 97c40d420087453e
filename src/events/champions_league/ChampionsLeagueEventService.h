#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"
#include "events/champions_league/ChampionsLeagueEventDao.h"

enum class ChampionsLeagueServiceState { NotAvailable, RequirementsNotMet, WaitingForJoin, Playing, WaitingForClaim };

/// Leagues for players beyond the last level.
class ChampionsLeagueEventService final : public ApplicationScoped<ChampionsLeagueEventService> {
public:
    Event<> OnCurrentEventChanged, OnEventStateChanged;

    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnUserChanged() {}
    void OnEventListReceived(const EventList<ChampionsLeagueEventEntity>& events) {
        ChampionsLeagueEventDao::Instance().UpdateEntities(events);
    }
    ChampionsLeagueServiceState State() const { return ChampionsLeagueServiceState::NotAvailable; }
    bool IsActiveEventExist() const { return false; }
    int CurrentEventId() const { return 0; }
    int CurrentEventStartLevel() const { return 0; }
    std::string GetCurrentSegmentForAnalytic() const { return "0"; }
    bool IsPlaying() const { return false; }
    bool IsPlayingOrWaitingForClaim() const { return false; }
    bool IsWaitingForJoin() const { return false; }
    /// `meta` is null when the request failed or the reply has none.
    void ProcessEventInfoMeta(int status, const Messages::ChampionsLeagueInfoMeta* meta) {}
    void ForceUpdateChampionsLeagueProgress(int status, const Messages::ChampionsLeagueInfoMeta* meta) {}
    void OnInfoResponseReceived(int status, const Messages::ChampionsLeagueInfoMeta* meta) {}
    int CurrentMoveOffset() const { return 0; }
    int CurrentLevel() const { return 0; }
    /// The player's trophies, or -1 outside a league.
    int CurrentProgress() const { return -1; }
    int CurrentStage() const { return 0; }
    int GetProgressToGain() const { return 0; }
    void OnLevelStart() {}
    void OnLevelWin() {}
    void AddEventCommands(CommandList& commands) {}
    int64_t RemainingTime() const { return 0; }
    int64_t CurrentJoinTime() const { return 0; }
    int64_t TotalPlayableDurationForActiveEvent() const { return 0; }
};
