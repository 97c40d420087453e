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
    /// The base reward, plus the moves left, plus one for each special item on the board.
    void CalculateCoinReward();

    /// Depends on the selected level's difficulty.
    static int BaseCoinReward();
    static int GetCoinRewardForSpecialItem(int itemType);
};
