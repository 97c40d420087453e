#pragma once

#include "app/scopes/ServiceScope.h"
#include "events/LiveEvent.h"
#include "events/champions_league/ChampionsLeagueEventDao.h"
#include "events/champions_league/ChampionsLeagueMetaDao.h"
#include "events/champions_league/GetChampionsLeagueInfoCommand.h"

NAMED_ENUM(ChampionsLeagueServiceState, NotAvailable, RequirementsNotMet, WaitingForJoin, Playing, WaitingForClaim);

/// The event for players who have won every main level. They play main levels again as rounds, each win earns one to
/// five trophies by its streak, and the server ranks their group. A joined league stays the current one after its end,
/// until it is claimed.
///
/// Wherever `info` is a pointer, it is null if the request failed or the reply has none.
class ChampionsLeagueEventService final : public ApplicationScoped<ChampionsLeagueEventService>, public LiveEvent {
public:
    using State = ChampionsLeagueServiceState;
    using InfoMeta = Messages::ChampionsLeagueInfoMeta;
    static constexpr int WinStreakBonusProgressLimit = 5, LastRewardedRank = 10;

    Event<> OnJoinNewEvent, OnCurrentEventChanged, OnEventStateChanged;
    /// Raised after the round has been counted.
    Event<> OnRoundWon;
    Event<int> OnRankUpdated;
    /// Raised when the final standings arrive. The event's record may be null.
    Event<const InfoMeta&, const ChampionsLeagueEventEntity*> OnBeforeEventClaim;

    /// -1 until the server has told it.
    int CurrentRank = -1;

    void Initialize() override { ProcessEventData(); }
    void OnMainSceneInitialize() override;
    void OnUserChanged() override;

    // ---- state ----
    State GetState() const { return _state; }
    /// Notices the end of the event, and returns the state. The two questions below call it.
    State UpdateState();
    bool IsPlayingChampionsLeague() { return UpdateState() == State::Playing; }
    bool IsPlayingOrWaitingForClaimChampionsLeague();
    bool IsActiveEventExist() const { return _state >= State::WaitingForJoin; }

    int CurrentEventId() const { return _currentMeta ? _currentMeta->Id : 0; }
    int64_t CurrentGroupId() const { return _currentMeta ? _currentMeta->GroupId : 0; }
    int CurrentEventStartLevel() const { return _currentEvent ? _currentEvent->EventData->StartLevel : 0; }
    int64_t CurrentJoinTime() const { return _currentMeta ? _currentMeta->JoinTime : 0; }
    /// In seconds; negative after the end, and 0 without an event.
    int64_t RemainingTime() const;
    int64_t TotalPlayableDurationForActiveEvent() const;
    std::string GetCurrentSegmentForAnalytic() const;
    void SetCurrentEventSeen();

    static int GetEventId(int64_t groupId) { return int(groupId & 0x3FFFFF); }
    static int GetSegment(int64_t groupId) { return int((groupId >> 22) & 0x3FF); }
    static bool IsReplySuccessful(int status);

    // ---- rounds ----
    /// The round to play next, from 1; 0 outside a league.
    int CurrentStage() const { return IsActiveEventExist() && _currentMeta ? _currentMeta->Stage : 0; }
    int CurrentLevel() const { return GetLevelNoByStage(CurrentStage()); }
    int CurrentMoveOffset() const { return GetMoveOffsetByStage(CurrentStage()); }
    int GetLevelNoByStage(int stage) const { return GetLevelData(stage).LevelNo; }
    int GetMoveOffsetByStage(int stage) const { return GetLevelData(stage).MoveOffset; }
    /// The player's trophies, or -1 without an event.
    int CurrentProgress() const { return _currentMeta ? _currentMeta->Progress : -1; }
    int CurrentWinStreak() const { return _currentMeta ? _currentMeta->WinStreak : 0; }
    /// Returns the trophies for winning the round that was started last.
    int GetProgressToGain() const;
    void OnLevelStart();
    void OnLevelWin();

    // ---- joining ----
    enum class JoinResult { Joined, Refused, NoEvent };
    /// Asks the server for a group. The reply is applied before `onAnswer` runs, whatever has become of the caller.
    void Join(std::function<void(JoinResult)> onAnswer);
    /// Opens the offer again after the player has closed it. Returns false if no league can be joined.
    bool TryRepeatOffer();
    /// Moves on to the next event, or to an offer without one if it isn't known yet.
    void OnJoinCountdownEnded() { ProcessEventData(); }

    // ---- the end ----
    /// Starts the result flow if the joined league has ended.
    void TryShowCurrentEventResult() { TryClaimLatestExpiredEvent(); }
    struct ResultAnswer {
        const int64_t GroupId;
        std::optional<int64_t> ArrivalTime;      // in UTC seconds
        std::shared_ptr<const InfoMeta> Result;  // null if there is nothing to show
    };
    /// Fetches the final standings, unless they are under way or have just arrived. A league that the server will never
    /// have a result for is closed.
    std::shared_ptr<const ResultAnswer> GetEventResultFromBackend(int64_t groupId);
    /// Closes the league and gives the rank's rewards, if there are any, in the same transaction. Returns false if that
    /// league is not waiting for a claim.
    bool ClaimResult(const InfoMeta& result);

    // ---- the backend ----
    void AddEventCommands(CommandList& commands);
    void OnEventListReceived(const EventList<ChampionsLeagueEventEntity>& events);
    /// Takes over a joined player's group, stage and trophies.
    void ProcessEventInfoMeta(int status, const InfoMeta* info);
    /// Takes over the trophies only.
    void ForceUpdateChampionsLeagueProgress(int status, const InfoMeta* info);
    void OnInfoResponseReceived(int status, const InfoMeta* info);
    void OnSyncProgressResponseReceived(int eventId, int sentProgress, int status);

private:
    // ---- called by `LiveEvents` only ----
    void OnEntriesReceived(const Entries& entries) override;
    void AddInfoCommand(CommandList& commands) const override;
    void AddUnsentCommands(CommandList& commands) override { AddEventCommands(commands); }

    using Record = std::shared_ptr<ChampionsLeagueMetaEntity>;

    void ProcessEventData();
    bool TryClaimLatestExpiredEvent();
    bool TryInitializeCurrentEvent();
    void TryJoinCurrentEvent();
    void StartNewRecord();
    void UpdateStateFromMeta();
    void Reset();
    void SetState(State state);
    ChampionsLeagueEventData::LevelData GetLevelData(int stage) const;

    JoinResult OnJoinResponseReceived(int status, const InfoMeta* info);
    JoinResult OnEventInfoReceivedAfterJoin();
    void CompleteJoin(int64_t groupId);
    void TakeRoundsOfOtherDevices(int status, const InfoMeta* info);
    Record FindRecordFor(const InfoMeta& info) const;
    /// `result` is null for a league that the server has forgotten, or whose reward another device has taken.
    bool CloseLeague(int64_t groupId, const InfoMeta* result);
    void OnResultFlowCompleted();

    // Both are null, or both belong to the same event.
    std::shared_ptr<ChampionsLeagueEventEntity> _currentEvent;
    Record _currentMeta;
    State _state = State::NotAvailable;
    int _winStreakBeforeLevelStart = 0;
    std::shared_ptr<ResultAnswer> _resultAnswer;  // the latest one that was asked for, or null
};
