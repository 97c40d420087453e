#pragma once

#include "app/scopes/ServiceScope.h"

/// The score of one attempt, and the coins a won level pays.
class LevelScoreService final : public LevelSessionScoped<LevelScoreService> {
public:
    void Initialize() { Enabled = true; }

    int CurrentScore = 0;
    int CoinReward = 0;
    bool Enabled = false;

    void IncreaseScore(int score) {
        if (Enabled) CurrentScore += score;
    }
    void Disable() { Enabled = false; }
    /// Base reward, moves left, and one for each special item that is still there.
    void CalculateCoinReward();

    /// By the selected level's difficulty.
    static int BaseCoinReward();
    static int GetCoinRewardForSpecialItem(int itemType);
};
