#pragma once

#include "app/scopes/ServiceScope.h"
#include "app/util/LockCounter.h"
#include "board/GameManager.h"

class RescueLevelContainer;
class RescueLevelGoal;
class TopPanelControllerRescueLevel;

/// Runs one attempt at a rescue level: the scene beside the board, its goal slots, the countdown and the reward.
class RescueLevelService final : public LevelSessionScoped<RescueLevelService>, public IUpdatable {
public:
    /// Held while a key flies to its lock.
    LockCounter ItemCollectAnimationLock{"Giant Key Collect Animation Lock Counter"};
    Ref<::RescueLevelContainer> RescueLevelContainer;
    int LevelTheme = 0;  // a `RescueLevelTheme`

    void OnLevelStart();
    void Update() override;
    /// Stops the danger and lets Orvo escape.
    void OnLevelWin();
    /// Call it in the transaction of the win.
    static void ClaimRewards();
    void Destroy() override;

    // ---- goal slots ----
    bool IsLevelWinConditionMet() const { return !ItemCollectAnimationLock.IsLocked() && _goalIndex >= _totalGoals; }
    int GoalCount() const { return _totalGoals; }
    int CurrentGoalIndex() const { return _goalIndex; }
    /// Returns the lowest free slot, or null if all are taken.
    RescueLevelGoal* GetCurrentGoal() const;
    /// Like `GetCurrentGoal`, but also takes the slot.
    RescueLevelGoal* GetNextGoal();
    // An item calls both when it arrives at its slot.
    void OnCountdownUpdated();
    void UpdateTopPanelProgressBar();

    // ---- the countdown, in seconds ----
    bool IsTimerRunOut() const { return _timeCountdown <= 0; }
    float RescueTime() const { return _initialDuration - _timeCountdown; }
    float RescueTimeLimit() const { return _initialDuration; }
    void StartCountdown();
    void StopCountdown() { _enabled = false; }
    void TargetFail() { StopCountdown(); }
    /// For an attempt that ends early: stops the countdown, and the lava or water with it.
    void Abandon();
    /// Both leave the countdown full and stopped.
    void ResetCountdown();
    void ResetCountdownAnimated(std::function<void()> onComplete);

    // ---- the tutorial pauses the level, and gives back the time that passed before it began ----
    void OnTutorialStarted();
    void OnTutorialFinished(std::function<void()> onComplete);

private:
    void Initialize();
    void ShowTime();
    Routine RefillCountdown();
    void SetTutorialSpritesLayer(int layerId);

    bool _enabled = false;
    Ref<TopPanelControllerRescueLevel> _topPanel;
    float _initialDuration = 0, _timeCountdown = 0;
    int _goalIndex = 0, _totalGoals = 0;
    std::shared_ptr<Task> _timeResetTask;
    LockHold _inputHold;
};
