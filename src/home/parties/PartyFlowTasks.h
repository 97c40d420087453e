#pragma once

#include "data/rewards/RewardData.h"
#include "home/prompts/PromptFlowTask.h"

class ShowPartyDialogFlowTask final : public PromptFlowTask {
public:
    ShowPartyDialogFlowTask() : PromptFlowTask(MainSceneFlowTaskOrder::ShowPartyDialog) {}

    std::optional<Wait> DelayBeforeRunSeconds() const override { return Seconds(0.55f); }
    Routine Run() override;
};

/// Flies the coins of a coin party or a labyrinth, which the player owns already, into the top bar. Then reopens the
/// party dialog if that party can be played again.
class CoinGainFromPartyFlowTask final : public BaseMainSceneFlowTask {
public:
    /// `order` is `CoinGainForCoinParty` or `CoinGainForLabyrinthParty`. The id travels with the task, because the home
    /// scene forgets the active labyrinth when it opens.
    CoinGainFromPartyFlowTask(MainSceneFlowTaskOrder order, int coinCount, int labyrinthId = -1)
        : BaseMainSceneFlowTask(order), _coinCount(coinCount), _labyrinthId(labyrinthId) {}

    std::optional<Wait> DelayBeforeRunSeconds() const override { return std::nullopt; }
    Routine Run() override;

private:
    bool CanPlayAgain() const;

    const int _coinCount, _labyrinthId;
};

/// Flies the rewards of a won puzzle party, which the player owns already, to their places.
class PuzzlePartyRewardFlowTask final : public BaseMainSceneFlowTask {
public:
    explicit PuzzlePartyRewardFlowTask(RewardList rewardData)
        : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::PuzzlePartyReward), _rewardData(std::move(rewardData)) {}

    std::optional<Wait> DelayBeforeRunSeconds() const override { return Seconds(0.1f); }
    Routine Run() override;

private:
    const RewardList _rewardData;
};

/// The same for a reflex party. It doesn't wait for open dialogs.
class ReflexPartyRewardFlowTask final : public FlowTask {
public:
    explicit ReflexPartyRewardFlowTask(RewardList rewardData)
        : FlowTask(int(MainSceneFlowTaskOrder::ReflexPartyReward)), _rewardData(std::move(rewardData)) {}

    void Register() { FlowTask::Register(FlowTaskLaneType::MainScene, {.checkAlreadyCompleted = true}); }
    using FlowTask::Register;
    Routine Run() override;

private:
    const RewardList _rewardData;
};
