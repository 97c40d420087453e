/*
 * Builds the steps of a labyrinth by pairing its levels with coin rewards, and tracks the gold of
 * the current run. The run's fields live in memory, while the steps already paid are read from the
 * table at each call, so a payment made meanwhile counts at once.
 */
#include "parties/labyrinth/LabyrinthParty.h"

#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "analytics/hosted/FirebaseService.h"
#include "parties/PartyData.h"
#include "parties/tables/PartyDaos.h"

// Reports the problem to both the log and Firebase, then lets the party go on with a single reward
// of 100 for each step.
static std::vector<int> DefaultRewards(const char* error) {
    LogManager::LogError(LogTag::Labyrinth, error);
    FirebaseService::LogException(error);
    return {LabyrinthParty::DefaultRewardAmount};
}

/// Never returns an empty list.
static std::vector<int> ReadStepRewards(const std::string& data) {
    // The party's own data must parse even if the test supplies rewards: malformed data leads to
    // the default before the test is asked.
    const auto parsed = ReadPartyNumbers(data, "step_rewards");
    if (!parsed) return DefaultRewards("Couldn't parse labyrinth party data json.");
    const auto rewards =
        CoinAbTestService::Instance().RewardController().GetLabyrinthPartyStepRewards().value_or(*parsed);
    return rewards.empty() ? DefaultRewards("Parsed level data has no step reward data.") : rewards;
}

LabyrinthParty::LabyrinthParty(const AbstractPartyEntity& row, std::span<const int> stepLevels)
    : PartyBase(row, stepLevels.front()) {
    const std::vector<int> rewards = ReadStepRewards(Data);
    // The last reward repeats if there are fewer rewards than levels: levels 1, 3, 5 with rewards
    // 10, 20 pay 10, 20 and 20.
    for (size_t step = 0; step < stepLevels.size(); ++step)
        _labyrinthSteps.push_back({stepLevels[step], rewards[std::min(step, rewards.size() - 1)]});
}

void LabyrinthParty::ResetToInitial() {
    LastClaimedRewardStage = CurrentStage = CurrentMovesDone = CurrentCollectedGold = 0;
    ShouldPlayLabyrinthWin = false;
}

// Call it after `IncreaseCurrentStageIndex`, as it looks one step back. With one step paid
// earlier, reaching stage 1 adds nothing and reaching stage 2 adds the reward of step 1. At stage
// 0 it does nothing.
void LabyrinthParty::TryGivePassedStageReward() {
    if (IsStepPaid(CurrentStage - 1)) return;
    CurrentCollectedGold += GetStep(CurrentStage - 1).RewardAmount;
    LastClaimedRewardStage = CurrentStage;
}

int LabyrinthParty::GetLastLabyrinthStep() const { return LabyrinthPartyDao::Instance().GetLastLabyrinthStep(Id); }
