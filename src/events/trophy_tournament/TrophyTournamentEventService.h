#pragma once

#include "app/scopes/ServiceScope.h"
#include "data/rewards/RewardData.h"
#include "events/LiveEvent.h"
#include "events/trophy_tournament/TrophyTournamentEventDao.h"
#include "events/trophy_tournament/TrophyTournamentMetaDao.h"

/// Main levels earn trophies, by which the server ranks a group of players; the best ten win a reward. A joined
/// tournament stays the current one after its end, until it is claimed.
class TrophyTournamentEventService final : public ApplicationScoped<TrophyTournamentEventService>, public LiveEvent {
public:
    using State = TrophyTournamentState;
    using Participants = TrophyTournamentMetaEntity::Participants;
    static constexpr int MinLevel = 25, LastRewardedRank = 10;
    static constexpr int MinRemainingTime = 3600;  // seconds; joining needs more than this
    static constexpr int FirstTryTrophyAmount = 5, SecondTryTrophyAmount = 3, ThirdTryTrophyAmount = 1;

    /// Also raised when the player's record has changed.
    Event<> OnCurrentEventChanged;
    /// Passes false if the request for the list failed.
    Event<bool> OnParticipantListReceived;

    void Initialize() override;
    void OnMainSceneInitialize() override;
    void OnUserChanged() override;
    /// Chooses the current tournament again and asks the server about it.
    void OnEventChanged();

    // ---- state ----
    State GetState() const;
    bool IsJoined() const { return GetState() == State::Joined; }
    bool IsOpen() const { return GetState() == State::Open; }
    bool IsThrottled() const { return GetState() == State::Throttled; }
    /// Returns true while there is nothing to show.
    bool IsDisabled() const;
    /// Returns true if the first trophies are won, but the home scene has not joined the player and given the gift yet.
    bool IsJoinDue() const;
    /// A busy server answers with these instead of the player's state.
    static bool IsRefusal(State state) { return state == State::Error || state == State::Throttled; }
    /// In seconds; negative after the end, and 0 without a tournament.
    int64_t RemainingTime() const;
    bool IsDurationFinished() const { return RemainingTime() < 1; }
    /// Returns 0 until the server has ranked the player.
    int GetRank() const { return _currentMeta ? _currentMeta->Rank : 0; }
    static bool IsRewardedRank(int rank) { return rank >= 1 && rank <= LastRewardedRank; }
    bool IsRewardClaimable() const { return IsDurationFinished() && IsJoined() && IsRewardedRank(GetRank()); }
    /// Returns true if a newer tournament runs while this one is still current.
    bool ShouldForceRewardClaim() const;
    /// May be null.
    std::shared_ptr<const TrophyTournamentMetaEntity> CurrentMeta() const { return _currentMeta; }
    /// Best first. Returns null until a list was received.
    const Participants* TournamentParticipants() const;
    EventList<TrophyTournamentEventEntity> GetUpcomingTrophyTournament() const;
    static int GetEventIdFromGroupId(int64_t groupId) { return int(groupId & 0xFFFF); }

    // ---- levels ----
    void OnLevelStart();
    /// The levels started since the last win, the current one included.
    int TryCount() const { return _currentMeta ? _currentMeta->TryCount : 0; }
    static int GetProgressAmount(int tryCount);
    void TryPlayTrophyTournamentIngameAwardIndicator();
    /// Whether quitting the level should warn about the tournament.
    bool ShouldShowEventWarning() const override {
        return !IsDisabled() && !IsDurationFinished() && _currentMeta->Progress > 0;
    }
    /// Counts a won level.
    void TryIncreaseProgress();

    // ---- the home scene ----
    bool ShouldShowEventDialogAutomatically() const;
    bool ShouldShowClaimDialog(State state) const;
    void SetTrophyTournamentSeen();
    void SetTrophyTournamentJoined();
    void SetResultDialogShown();
    /// Closes the tournament and gives the rewards, if there are any, in the same transaction. Returns false if it is
    /// not waiting for a claim.
    bool ClaimCurrentTournament(const RewardList& rewards = {});

    // ---- the backend ----
    /// For standings that have just been opened.
    void SendTrophyTournamentParticipantListInfoCommand();
    /// Sends the trophies that the server has not confirmed yet.
    void SetProgressCommand();
    void TryAddSetProgressCommand(CommandList& commands);
    void OnEventListReceived(const EventList<TrophyTournamentEventEntity>& events);
    void OnInfoMetaReceived(int eventId, int64_t groupId, State state, int rank, Participants participants);
    void OnSyncProgressResponseReceived(int eventId, int sentProgress, int status);

private:
    // ---- called by `LiveEvents` only ----
    void OnEntriesReceived(const Entries& entries) override;
    void AddInfoCommand(CommandList& commands) const override;
    void AddUnsentCommands(CommandList& commands) override { TryAddSetProgressCommand(commands); }
    void OnAttemptStart() override { OnLevelStart(); }
    void OnWin() override { TryIncreaseProgress(); }

    void GetLastJoinedEvent();
    void TryStartUpcomingEvent();
    bool NeedSync() const;
    void OnRefused(const std::shared_ptr<TrophyTournamentMetaEntity>& meta, State state);
    void SetState(TrophyTournamentMetaEntity& meta, State state) const;
    void TryShowEventDialogAutomatically();
    void ResumeInterruptedJoin();
    void TryShowClaimDialog(State state);
    static void UpdateNotifications();

    std::shared_ptr<TrophyTournamentEventEntity> _currentEvent;
    std::shared_ptr<TrophyTournamentMetaEntity> _currentMeta;
    int _lastShownResultDialogEventId = 0;
    int _openedStandingsEventId = 0;  // the tournament whose standings were opened last
    bool _isUpcomingEventExist = false;
};
