#pragma once

#include "app/scopes/ServiceScope.h"
#include "events/LiveEvent.h"
#include "events/marathon/MarathonDaos.h"
#include "events/marathon/MarathonPendingRewards.h"

/// A road of rewards, travelled by collecting yellow cubes in won levels. A win stores its progress and pays its steps
/// at once; the home scene then replays the way from `LastStep` and `LastProgress`.
class MarathonEventService final : public ApplicationScoped<MarathonEventService>, public LiveEvent {
public:
    using Reward = std::shared_ptr<RewardData>;
    static constexpr int MinLevel = 12;
    static constexpr int MaximumDialogShownCount = 2;

    /// Raised when another marathon has become current, or the backend has replaced the player's record.
    Event<> OnCurrentEventChanged;

    void Initialize() override;
    void OnMainSceneInitialize() override;
    void OnUserChanged() override;
    void OnEventListReceived(const EventList<MarathonEventEntity>& events);
    /// Asks for the player's record of the current marathon.
    void AddInfoCommand(CommandList& commands) const override;
    void OnInfoMetaReceived(const MarathonMetaEntity& info);
    /// Does nothing while the server is up to date.
    void TryAddSyncProgressCommand(CommandList& commands) const;
    void OnProgressSynced(const MarathonMetaEntity& sent);

    // ---- the event and the player's place in it; steps are addressed by position, from 0 ----
    /// After the last step it stays true until the home scene has shown that step.
    bool IsPlaying() const;
    /// Returns -1 without an event.
    int GetCurrentEventId() const { return _currentEvent ? _currentEvent->Id : -1; }
    int64_t RemainingTime() const;
    int CurrentStep() const { return _currentMeta ? _currentMeta->Step : 0; }
    int CurrentProgress() const { return _currentMeta ? _currentMeta->Progress : 0; }
    int GetTotalStepCount() const { return _currentEvent ? _currentEvent->GetTotalStepCount() : 0; }
    /// These return 0 and null if there is no such step.
    int GetStepTarget(int position) const;
    Reward GetStepReward(int position) const;
    EventList<MarathonEventEntity> GetUpcomingMarathonEvents() const;

    // ---- double score ----
    /// Returns 0 unless the marathon is played.
    int GetCurrentScoreMultiplier() const;
    /// Returns 0 or less if there is none left.
    int64_t ScoreMultiplierRemainingTime() const;
    void AddScoreMultiplierTime(int minutes);

    // ---- rewards that are given when they are shown; each is paid once ----
    static Reward GetPendingReward(MarathonPendingRewards::Step step);
    void ClaimDoubleScore(MarathonPendingRewards::Step step);
    void ClaimSelectedReward(MarathonPendingRewards::Step step, const Reward& option);

    // ---- around a level ----
    void OnLevelStart();
    void OnLevelWon();
    int LevelScore() const;
    /// Returns true if quitting the level would lose cubes.
    bool ShouldShowEventWarning() const override { return IsPlaying() && LevelScore() > 0; }
    bool AreThereEnoughProgressForNextStep() const;

    // ---- what the home scene has not shown yet ----
    int LastStep() const { return _notShownYet.startStep; }
    int LastProgress() const { return _notShownYet.startProgress; }
    int LastGainedProgress() const { return _notShownYet.gainedProgress; }
    bool EventCompletedAtLastLevel() const { return _notShownYet.isEventCompleted; }
    void ResetProgressCache();

    // ---- the dialog that opens by itself ----
    bool ShouldShowEventDialogAutomatically() const;
    void ShowEventDialogFromFlow();

private:
    // ---- called by `LiveEvents` only ----
    void OnEntriesReceived(const Entries& entries) override;
    void AddUnsentCommands(CommandList& commands) override { TryAddSyncProgressCommand(commands); }
    void PreparePools() override;
    void OnAttemptStart() override { OnLevelStart(); }
    void OnWinStored() override { OnLevelWon(); }
    void AddLevelEndData(Json& json, bool isMainLevel) const override;

    struct NotShownYet {
        int startStep = 0, startProgress = 0, scoreMultiplier = 0;  // at the level's start, where the show begins
        int gainedProgress = 0, delayedCoins = 0;
        bool isEventCompleted = false;
    };

    /// Returns true if the player had no record of it yet.
    bool LoadRecord();
    void NotifyEventChanged();
    const MarathonEventStep* FindStep(int position) const;
    bool AreAllStepsCompleted() const { return CurrentStep() >= GetTotalStepCount(); }
    bool DoesLevelCount() const;
    void Progress(int amount);
    void SendSyncProgressCommand() const;
    void TryShowEventDialogAutomatically() const;

    std::shared_ptr<MarathonEventEntity> _currentEvent;
    std::shared_ptr<MarathonMetaEntity> _currentMeta;  // always of the current event
    NotShownYet _notShownYet;
};
