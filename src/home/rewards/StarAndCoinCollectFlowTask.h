#pragma once

#include "home/flow/BaseMainSceneFlowTask.h"

/// Carries the star and the coins of a won level into the top bar. They are owned already.
class StarAndCoinCollectFlowTask final : public BaseMainSceneFlowTask {
public:
    explicit StarAndCoinCollectFlowTask(int coinAmount)
        : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::StarAndCoinCollect), _coinAmount(coinAmount) {}

    std::optional<Wait> DelayBeforeRunSeconds() const override { return std::nullopt; }
    Routine Run() override;

private:
    const int _coinAmount;
};
