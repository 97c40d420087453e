#pragma once

#include "app/scopes/ServiceScope.h"
#include "data/rewards/RewardData.h"
#include "events/LiveEvent.h"
#include "events/duck_race/DuckRaceEventDao.h"
#include "events/duck_race/DuckRaceMetaDao.h"
#include "events/duck_race/DuckRaceProgress.h"

struct UserFlowAction;
namespace Tessar::Protobuf::Messages {
class DuckRaceInfoMeta;
}

/// Owns the current race and the player's try in it. Each won level moves the player's duck one step; the first three
/// of five ducks win a chest. A try whose result the player has not seen stays current, even after a newer race began.
class DuckRaceEventService final : public ApplicationScoped<DuckRaceEventService>, public LiveEvent {
public:
    using Info = Tessar::Protobuf::Messages::DuckRaceInfoMeta;
    static constexpr int MinLevel = 29, MaxDifficulty = 3, OldDuckRaceConstantTarget = 15;
    /// A race with this many seconds left, or fewer, can't be joined.
    static constexpr int MinRemainingTime = 3600;

    /// The race, its try or its state may have changed.
    Event<> OnCurrentEventChanged;
    DuckRaceState StateAtLevelStart = DuckRaceState::None;

    void Initialize() override;
    void OnMainSceneInitialize() override;
    void OnUserChanged() override;
    /// Reads the current race and try from the tables, and restarts the simulation.
    void ProcessEventData();
    void OnLevelStart();
    void OnLevelWon();

    // ---- the server's answers ----
    void OnEventListReceived(const EventList<DuckRaceEventEntity>& events);
    /// Asks for the player's latest try in the current race.
    void AddInfoCommand(CommandList& commands) const override;
    void OnInfoMetaReceived(const Info& info);
    void OnJoinSuccess(const Info& info);
    void OnSetStateSuccess(int eventId);

    // ---- state ----
    DuckRaceState GetState() const;
    bool IsEventActive() const { return GetState() != DuckRaceState::None; }
    bool IsPlaying() const { return GetState() == DuckRaceState::Playing; }
    static bool IsTryActive(DuckRaceState state) { return state >= DuckRaceState::Playing; }
    bool IsTryActive() const { return IsTryActive(GetState()); }
    static bool IsFinished(DuckRaceState state) { return state >= DuckRaceState::PlayerFinished; }
    bool IsFinished() const { return IsFinished(GetState()); }
    bool CanIncreaseProgress() const { return IsTryActive() && GetState() != DuckRaceState::DurationFinished; }
    /// Negative after the end; 0 without a race.
    int64_t RemainingTime() const;
    bool IsRemainingTimeLeft() const { return _currentEvent && RemainingTime() >= 0; }
    /// Returns -1 without a race.
    int GetEventId() const { return _currentEvent ? _currentEvent->Id : -1; }
    EventList<DuckRaceEventEntity> GetUpcomingDuckRaceEvents() const;

    // ---- the try ----
    /// Returns null before the first try of the race.
    const DuckRaceMetaEntity* CurrentTry() const { return _currentMeta.get(); }
    /// Names one try of one race, while `GetEventId` names the race; 0 without a try. Until the server has confirmed a
    /// join, it still names the try before, so `IsRewardClaimShown` can be true for a try that has just begun.
    int CurrentRaceId() const { return _currentMeta ? _currentMeta->Id % 1000 * 1000 + CurrentTryCount() : 0; }
    int CurrentTryCount() const { return _currentMeta ? GetTryCount(_currentMeta->TryCount) : 0; }
    int CurrentDifficulty() const;
    int GetMaxStep() const { return _currentMeta ? _currentMeta->LaneLength() : DuckRaceMetaDao::DefaultMaxStep; }
    int CurrentDifficultyTarget() const { return GetDifficultyTarget(0); }
    int NextDifficultyTarget() const { return GetDifficultyTarget(1); }
    /// The stage and target that dialogs announce: after a claim, those of the next try.
    int AnnouncedDifficulty() const;
    int AnnouncedTarget() const { return IsRewardClaimedInTry() ? NextDifficultyTarget() : CurrentDifficultyTarget(); }
    /// When the player's duck made its latest step, in Unix seconds.
    static int LastStepTime();
    /// On the wire, the try's number and its difficulty share one integer.
    int GetMergedTryCount() const { return _currentMeta->TryCount | _currentMeta->Difficulty << 12; }
    static int GetTryCount(int merged) { return merged & 0xFFF; }
    static int GetDifficulty(int merged) { return merged >> 12 & 0xF; }

    // ---- joining ----
    /// Shows the tutorial and asks for a nickname if they are due, then joins.
    void StartJoinFlow(UserFlowAction action);
    bool IsJoinPending() const;
    bool ShouldShowJoinDialogAutomatically() const;
    void SetSeenState(int seenState);
    bool ShouldShowTutorial() const;
    void SetTutorialShown(bool isShown);
    /// The first try of each race comes with unlimited lives. They stay due until the player has them.
    bool IsWelcomeGiftDue() const;
    static void SetWelcomeGiftGiven();

    // ---- the result ----
    bool ShouldShowInfoDialogAutomaticallyForResult() const;
    bool ShouldEndTryOnInfoDialogClose() const { return GetState() >= DuckRaceState::OthersFinished; }
    /// A newer race runs, and waits for this one to end.
    bool ShouldForceRewardClaim() const;
    void EndCurrentTry();
    /// Returns a chest, which is empty if that rank wins nothing.
    static std::shared_ptr<RewardData> GetRewards(int rank, int difficulty);
    bool IsRewardClaimable() const;
    bool IsRewardClaimedInTry() const { return _currentMeta && _currentMeta->IsRewardClaimed(); }
    void SetRewardClaimed();
    bool IsRewardClaimShown() const { return _lastShownInfoDialogRaceId == CurrentRaceId(); }
    void SetRewardClaimShown();
    void OnEventClaimed(int rank);

    // ---- the warning before a level is given up ----
    bool ShouldShowEventWarning() const override;
    bool ShouldShowEventCharacterOnWarning() const;
    void UpdateLastWarningShownLevel();

private:
    // ---- called by `LiveEvents` only ----
    void OnEntriesReceived(const Entries& entries) override;
    void AddUnsentCommands(CommandList& commands) override;
    void OnAttemptStart() override { OnLevelStart(); }
    void OnWinStored() override { OnLevelWon(); }
    void AddLevelEndData(Json& json, bool isMainLevel) const override;

    void FindActiveEventAndMeta();
    void UpdateInfoMeta(const Info& info);
    void StoreServerTry(const Info& info);
    void CheckNicknameAndJoin(UserFlowAction action);
    void JoinCurrentEvent(UserFlowAction action);
    void ClearAndStartTryWithoutData();
    void FinishCurrentEvent(int64_t finishTime);
    int GetDifficultyTarget(int offset) const;
    void SaveTry();
    static void UpdateNotifications();

    std::shared_ptr<DuckRaceEventEntity> _currentEvent;
    std::shared_ptr<DuckRaceMetaEntity> _currentMeta;
    int _lastShownInfoDialogRaceId = 0;
};
