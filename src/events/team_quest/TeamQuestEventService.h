#pragma once

#include "app/scopes/ServiceScope.h"
#include "app/util/LockCounter.h"
#include "events/LiveEvent.h"
#include "events/team_quest/TeamQuestEventDao.h"
#include "events/team_quest/TeamQuestMetaDao.h"
#include "events/team_quest/TeamQuestTeamState.h"

namespace Tessar::Protobuf::Messages {
class TeamQuestInfoMeta;
}

/// The members of a team share a set of quests. Each completed quest pays its member coins and moves the team towards
/// its chests. An ended event stays the current one until its result was shown and its chests are opened.
///
/// `TeamQuestEventService.cpp` chooses the event; `TeamQuestClaims.cpp` has the team's state, progress and rewards.
class TeamQuestEventService final : public ApplicationScoped<TeamQuestEventService>, public LiveEvent {
public:
    using ServiceState = TeamQuestServiceState;
    using OnCommandFailed = std::function<void(TeamQuestCommandStatus)>;
    static constexpr int MinLevel = 27, MinTeamMemberRequirement = 10;

    /// Also raised when the team's state has changed.
    Event<> OnCurrentEventChanged;
    Event<> OnEventStateChanged;
    /// Raised last, when a team state has been applied.
    Event<> OnInfoMetaReceivedAction;
    // These two are raised only while the event is played.
    Event<> OnLevelStart;
    Event<int> OnLevelWon;  // the level's type
    /// While it is held, the current event is not replaced.
    LockCounter InfoDialogLockCounter{"Info Dialog Lock Counter"};

    void Initialize() override;
    void Destroy() override { _subscriptions.clear(); }
    void OnMainSceneInitialize() override;
    void OnUserChanged() override;
    void OnEventListReceived(const EventList<TeamQuestEventEntity>& events);
    void OnStartLevel();

    // ---- the event ----
    ServiceState State() const { return _state; }
    bool IsPlaying() const { return _state == ServiceState::Playing; }
    bool IsPlayingOrWaitingForClaim() const { return IsPlaying() || _state == ServiceState::WaitingForClaim; }
    /// Returns 0 without an event.
    int CurrentEventId() const { return _currentEvent ? _currentEvent->Id : 0; }
    /// In seconds; negative after the end, and 0 without an event.
    int64_t RemainingTime() const;
    bool IsDurationFinished() const { return RemainingTime() < 1; }
    /// Returns null unless the event is played or waits for its claim.
    const TeamQuestEventData* ActiveEventData() const;
    /// The quests of the active event, in its order.
    std::vector<TeamQuestQuestData> TeamQuestModels() const;
    bool IsEventSeen() const { return _currentEvent && _currentEvent->SeenState == IndicatorState::Seen; }
    bool IsTeamJoined() const { return _currentMeta && _currentMeta->InitialQuestCount > 0; }
    /// A team that has joined stays eligible, whatever its size.
    bool IsTeamEligibleForEvent() const;
    /// Returns true if another event runs while this one is still current.
    bool IsNewEventExist() const;
    std::shared_ptr<TeamQuestEventEntity> GetUpcomingEntry() const;

    void UpdateStateFromMeta();
    /// Ends the play if no time is left. Resumes it if the device's clock was past the end for a while.
    void CheckWaitingForClaimState();
    /// Shuts the player out for the rest of the event.
    void SetStateRestrained();
    void SetEventAsSeen();
    /// Notes that the result of an ended event was shown. Unopened chests stay claimable.
    void SetShownCompletedEvent(int64_t initialEventId);
    void TryCloseActiveInfoDialog();

    // ---- the team ----
    /// The team's slots for one kind of quest.
    const TeamQuestTeamState::Slots& Quests(TeamQuestQuestType type) const { return _team.SlotsOf(type); }
    int CurrentTeamProgress() const { return IsPlayingOrWaitingForClaim() ? _team.Progress : 0; }
    std::vector<int> CurrentChestTargets() const;
    /// The share of the last chest's target; it may exceed 1.
    float CurrentTeamProgressPercentage() const;
    std::map<int64_t, int> GetContributionCounts() const { return _team.ContributionCounts(); }
    /// Returns true if the player has completed a quest.
    bool IsUserContributor() const;
    bool HasUserReservedOrClaimedAnyQuest() const;
    /// Returns true if leaving the team would cost the player a quest in progress or a share in the chests.
    bool HasProgressToLose() const;
    /// Returns null if there is none. The pointer is valid until the next team state.
    const TeamQuestQuestModel* GetHighestPriorityAvailableQuestForUser() const;
    bool IsThereAnyAvailableQuestForUser() const { return GetHighestPriorityAvailableQuestForUser() != nullptr; }

    // ---- the held quest ----
    TeamQuestQuestType ActiveQuestType() const;
    int ActiveQuestProgress() const { return IsPlaying() ? _currentMeta->Progress : 0; }
    int ActiveQuestLastSeenProgress() const { return IsPlaying() ? _currentMeta->LastSeenProgress : 0; }
    int GetQuestTarget(TeamQuestQuestType type) const;
    int CurrentRewardAmount() const;
    /// Returns true if the target is reached, also while the claim waits for the server.
    bool IsQuestClaimable() const { return _currentMeta && IsQuestClaimableWithGivenProgress(_currentMeta->Progress); }
    bool IsQuestClaimableWithGivenProgress(int progress) const;
    /// Returns true if the target is reached, the coins are not paid yet, and time remains.
    bool CanClaimQuest() const { return IsQuestClaimable() && !IsDurationFinished() && !NeedSyncForQuestClaim(); }
    void IncreaseProgress(int progressDiff);
    /// Reaching the target stops the quest's processor.
    void SetProgress(int progress);
    void ResetProgress();
    void SyncLastSeenProgress();
    /// Pays the coins, which the top bar holds back, and tells the server. Returns false if no claim is due.
    bool ClaimQuest();

    // ---- the chests; bit n of a state stands for chest n ----
    unsigned ChestClaimState() const { return IsPlayingOrWaitingForClaim() ? _currentMeta->TeamChestClaimState : 0; }
    bool HasClaimedAnyChest() const { return ChestClaimState() != 0; }
    unsigned CalculateClaimableChestState() const { return _team.ReachedChests(); }
    bool IsClaimedAllClaimableChests() const { return ChestClaimState() >= CalculateClaimableChestState(); }
    int GetNotClaimedClaimableChestCount() const;
    int GetLargestClaimableChestForTeam() const;
    /// Returns true if the event is over and the server has described the team's state since. Until then, mates may
    /// have reached another chest.
    bool IsResultFinal() const { return IsDurationFinished() && (_isResultFinal || !IsTeamJoined()); }
    /// Returns true if the event is over and the player may still open a chest.
    bool IsRewardClaimable() const;
    bool CanClaimChest(int rank) const;
    /// Gives the chest's rewards, which the top bar holds back. Returns false if it can't be claimed.
    bool ClaimChest(int rank);

    // ---- the backend ----
    void GetInfo(OnCommandFailed onCommandFailed);
    /// Sends the command in one request with the claims that the server has not confirmed yet.
    void TryAddAfterSyncCommands(std::shared_ptr<Command> command);
    /// The server takes no quest claim after the end of the event.
    bool NeedSyncForQuestClaim() const {
        return _currentMeta && _currentMeta->QuestClaimSync == SyncState::NeedSync && !IsDurationFinished();
    }
    bool NeedSyncForChestClaim() const { return _currentMeta && _currentMeta->ChestClaimSync == SyncState::NeedSync; }
    /// Pass true with an answer that was asked for after the end, or when the server refuses to give one.
    void SetResultFinal(bool isFinal) { _isResultFinal = isFinal; }
    /// Replies about any other event must be dropped.
    bool IsCurrentEvent(int64_t eventId) const { return _currentEvent && _currentEvent->Id == eventId; }
    /// A quest claim stays unconfirmed until a team state shows that the player no longer holds the quest.
    void OnInfoMetaReceived(const Messages::TeamQuestInfoMeta& infoMeta);
    void TrySyncQuestTeamReward(const Messages::TeamQuestInfoMeta& infoMeta);
    /// For an event that is no longer the current one.
    void SetChestClaimsSynced(int64_t eventId);
    /// Some statuses also show a floating message.
    static void LogReplyStatus(TeamQuestCommandStatus status,
                               TeamQuestOperationType operation = TeamQuestOperationType::None);
    /// Reports the result of an ended event, once.
    void TrySendResultEvt(int64_t eventId);

    // ---- tutorials ----
    void TryTriggerEventDisplayTutorial();
    bool IsTeamQuestButtonTutorialAvailable();
    /// A player who has already taken a quest needs neither tutorial.
    bool IsUserClaimedAnyQuestAndSetTutorialKeysIfNeeded();

private:
    // ---- called by `LiveEvents` only ----
    void OnEntriesReceived(const Entries& entries) override;
    void OnAttemptStart() override { OnStartLevel(); }
    void AddLevelEndData(Json& json, bool isMainLevel) const override;

    using EventRecord = std::shared_ptr<TeamQuestEventEntity>;
    using MetaRecord = std::shared_ptr<TeamQuestMetaEntity>;
    using OnResultShown = void (TeamQuestEventService::*)(int64_t eventId);

    void ProcessEventData();
    bool TryKeepShownEvent() const { return _currentMeta && InfoDialogLockCounter.IsLocked(); }
    bool TryClaimLatestExpiredEvent();
    bool TryShowLatestExpiredJoinedEvent();
    void InitializeCurrentEvent();
    void SetCurrent(EventRecord event, MetaRecord meta);
    void WaitForClaim();
    void Reset();
    void SetState(ServiceState state);
    void SetClaimableEventToFinished(int64_t initialEventId);
    MetaRecord FindMeta(int64_t eventId) const;
    void OnTeamDataChanged();
    void OnTeamLeave();

    void RegisterInfoDialog(OnResultShown onCompleted = nullptr);
    void TryShowEventDialogAutomatically(OnResultShown onCompleted = nullptr);

    void SaveMeta();
    void UpdateMetaState();
    void MergeChestClaimState(int received);
    CommandList GetSyncCommands(std::function<void()> onQuestClaimed = {}) const;
    void TrySyncClaimStates(std::function<void()> onQuestClaimed = {});

    // Both are set, or neither; the state is `NotAvailable` without them.
    EventRecord _currentEvent;
    MetaRecord _currentMeta;
    ServiceState _state = ServiceState::NotAvailable;
    TeamQuestTeamState _team;
    bool _isResultFinal = false;
    int64_t _lastResultEventId = 0;
    std::vector<Subscription> _subscriptions;
};
