#pragma once

#include "app/scopes/ServiceScope.h"
#include "events/LiveEvent.h"
#include "events/lightning_duel/LightningDuelDaos.h"

enum class LevelStartReason;

NAMED_ENUM(LightningDuelEventServiceState, NotAvailable, WaitingForJoin, Playing, WaitingForClaim);

/// One-hour duels in magnet score against a recorded opponent. The first duel of an event is free. An unclaimed duel
/// keeps its event current, also after the next event has started.
class LightningDuelEventService final : public ApplicationScoped<LightningDuelEventService>, public LiveEvent {
public:
    using State = LightningDuelEventServiceState;
    static constexpr int MinLevel = 35;
    static constexpr int JoinPrice = 500, WinReward = 1000;  // coins
    static constexpr int VersusDurationInSeconds = 3600, MinimumJoinTimeLeftInSeconds = 3601;

    Event<> OnCurrentEventChanged, OnCurrentMetaChanged, OnEventStateChanged;

    void Initialize() override;
    void OnMainSceneInitialize() override;
    void OnUserChanged() override;

    // ---- state ----
    static bool IsAvailable();
    State GetState() const { return IsAvailable() ? _state : State::NotAvailable; }
    /// The state does not follow the clock by itself; this brings it up to date.
    State UpdateState();
    bool IsInPlayingState() const { return GetState() == State::Playing; }
    /// May be null.
    std::shared_ptr<const LightningDuelMetaEntity> CurrentMeta() const { return _currentMeta; }
    int CurrentProgress() const;
    int CurrentTryCount() const { return _currentMeta ? _currentMeta->TryCount : 0; }
    int CurrentJoinPrice() const { return CurrentTryCount() < 1 ? 0 : JoinPrice; }
    /// Names one try of one event, for what must happen only once.
    int CurrentDuelId() const;
    /// The seconds left of the event, not of the duel.
    int64_t RemainingTime() const;
    bool IsRewardClaimable() const;
    /// Returns true if a newer event runs while this one is still current.
    bool ShouldForceRewardClaim() const;
    std::shared_ptr<LightningDuelEventEntity> GetUpcomingEventEntry() const;
    /// The scores that the duel's bar showed last.
    int LastSeenPlayerProgress() const { return _currentMeta ? _currentMeta->LastSeenPlayerProgress : 0; }
    int LastSeenOpponentProgress() const { return _currentMeta ? _currentMeta->LastSeenOpponentProgress : 0; }
    void SetLastSeenProgress(int player, int opponent);

    // ---- joining ----
    /// The coins come back if the join fails, or at the next visit of the home scene if it was cut short.
    bool TrySpendCoinsForEventJoin();
    /// `onResponse` gets 0 once the duel runs, and -1 after a failure.
    void SendJoinCommand(std::function<void(int status)> onResponse);
    bool IsJoinRequestOpen() const { return _isJoinRequestOpen; }

    // ---- levels ----
    void OnLevelStart();
    /// Shows the face-off, and places the boosters that the level starts with.
    Routine TryPlayPretutorialAnimation(LevelStartReason reason);
    /// Whether quitting the level would lose some score.
    bool ShouldShowEventWarning() const override;
    /// Adds the score of a won level. The magnets that are left go off after the win, so it is called again then.
    void AddEventProgress();
    void OnLevelWinDialogAnimation() override;

    // ---- dialogs ----
    void ShowInfoDialog();
    /// Asks the server whether another device has claimed the duel, then runs `show` unless it has. `onFail` runs if
    /// there is no answer. While a request is open, the latest call gets its answer.
    void CheckResult(Callback<> show, Callback<> onFail = {});
    /// Call it through `CheckResult`.
    void ShowResultDialog();
    void ShowTutorialDialog(bool keepPreviousDialog, std::function<void()> onContinue);
    void TryShowInfoDialogAutomatically(bool ignoreSeenState);
    bool ShouldShowResultDialogAutomatically() const;
    void TrySendResultAnalyticsAndShowResultDialog();
    void SetResultDialogShown();

    // ---- the result ----
    /// Closes a finished duel, pays the winner in the same transaction, and tells the server. The coin panel holds the
    /// coins back for their flight. Returns false if no duel waits for its claim.
    bool OnResultFlowCompleted();
    /// Moves on to a newer event, if there is one.
    void TryProcessEventDataAfterRewardClaim();

    // ---- the backend ----
    void TryAddSetProgressCommand(CommandList& commands);
    void OnEventListReceived(const EventList<LightningDuelEventEntity>& events);
    /// Asks for the player's latest duel in the current event.
    void AddInfoCommand(CommandList& commands) const override;
    void OnEventMetaReceived(const Messages::LightningDuelInfoMeta& info);
    /// `sent` is the record as it was when the command was made.
    void OnProgressSynced(const LightningDuelMetaEntity& sent, int status);

private:
    // ---- called by `LiveEvents` only ----
    void OnEntriesReceived(const Entries& entries) override;
    void AddUnsentCommands(CommandList& commands) override { TryAddSetProgressCommand(commands); }
    void PreparePools() override;
    void OnAttemptStart() override { OnLevelStart(); }
    void OnWin() override { AddEventProgress(); }
    void OnBeforeWonDialog() override { AddEventProgress(); }
    void AddLevelEndData(Json& json, bool isMainLevel) const override;

    struct ResultCheck {
        Callback<> show, onFail;
    };

    void SetState(State state);
    void ProcessEventData();
    bool TryProcessLatestExpiredEvent();
    void TryProcessActiveEvent();
    void ProcessActiveMeta();
    bool HasTimeToJoin() const { return RemainingTime() >= MinimumJoinTimeLeftInSeconds; }
    bool IsClaimed() const { return !_currentMeta || _currentMeta->State == LightningDuelMetaEntity::StateClaimed; }
    void TryShowDialogsAutomatically();
    void TrySendResultAnalytics();
    void RefundUnusedJoinPrice();
    static void UpdateNotifications();

    std::shared_ptr<LightningDuelEventEntity> _currentEvent;
    std::shared_ptr<LightningDuelMetaEntity> _currentMeta;
    State _state = State::NotAvailable;
    int _lastResultAnalyticsDuelId = 0, _lastResultDialogDuelId = 0;
    bool _isJoinRequestOpen = false;
    std::optional<ResultCheck> _resultCheck;  // while its request is open
};
