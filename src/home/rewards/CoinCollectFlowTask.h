#pragma once

#include "home/flow/BaseMainSceneFlowTask.h"

/// Carries the coins of a won level that gives no star into the top bar. They are owned already.
class CoinCollectFlowTask final : public BaseMainSceneFlowTask {
public:
    explicit CoinCollectFlowTask(int coinAmount)
        : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::CoinCollect), _coinAmount(coinAmount) {}

    std::optional<Wait> DelayBeforeRunSeconds() const override { return std::nullopt; }
    Routine Run() override;

private:
    const int _coinAmount;
};
