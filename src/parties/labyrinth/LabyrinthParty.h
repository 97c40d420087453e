#pragma once

#include <span>

#include "parties/PartyBase.h"

struct LabyrinthPartyStep {
    int LevelNo = 0;
    int RewardAmount = 0;  // coins, paid once
};

/// "Coin Tunnel": a run through several levels on one stock of moves. The fields describe the current run and are not
/// stored.
class LabyrinthParty final : public PartyBase {
public:
    static constexpr int DefaultRewardAmount = 100;

    LabyrinthParty(const AbstractPartyEntity& row, std::span<const int> stepLevels);

    int CurrentStage = 0;  // from 0; equals `StepCount` once the last step is passed
    int CurrentCollectedGold = 0;
    int LastClaimedRewardStage = 0;  // the `CurrentStage` at the last reward of this run
    int CurrentMovesDone = 0;
    int InitialMoveCount = 0;
    std::string InitialLevelVersion;
    bool ShouldPlayLabyrinthWin = false;  // the run is over

    int StepCount() const { return int(_labyrinthSteps.size()); }
    const LabyrinthPartyStep& GetStep(int index) const { return _labyrinthSteps.at(size_t(index)); }
    const LabyrinthPartyStep& CurrentStep() const { return GetStep(CurrentStage); }
    int FirstStepLevel() const { return GetStep(0).LevelNo; }
    bool IsOnLastLevel() const { return CurrentStage + 1 == StepCount(); }
    bool WillReachedToEndSuccessfully() const { return IsOnLastLevel(); }
    bool ReachedToEndSuccessfully() const { return CurrentStage == StepCount(); }

    void ResetToInitial();
    void IncreaseCurrentStageIndex() { ++CurrentStage; }
    /// Adds the reward of the step just passed to the run's gold, unless an earlier run has paid it.
    void TryGivePassedStageReward();

    /// The number of steps whose reward has been paid, or -1 after the last one.
    int GetLastLabyrinthStep() const;
    /// Whether an earlier run, perhaps on another device, has paid the reward of this step, counted from 0.
    bool IsStepPaid(int index) const { return !IsAvailable() || index < GetLastLabyrinthStep(); }
    bool IsAvailable() const override { return GetLastLabyrinthStep() >= 0; }

private:
    std::vector<LabyrinthPartyStep> _labyrinthSteps;
};
