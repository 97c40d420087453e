#pragma once

#include "app/scopes/ServiceScope.h"

namespace Data::Level {
class LevelData;
}

/// The coins and risk rounds of a coin level. When the moves run out, the player takes the coins or stakes them all on
/// collecting a target amount within a few more moves. Each round asks for more.
class LevelCoinPartyService final : public LevelSessionScoped<LevelCoinPartyService> {
public:
    static constexpr int DefaultRiskMoves = 5, DefaultRiskCoins = 50;

    int CurrentCoins = 0;

    void Initialize(const Data::Level::LevelData& levelData);
    void IncreaseCoin() { ++CurrentCoins; }
    /// Unless it only resets the text, it also shows the check mark once the round's target is reached.
    void UpdateCoinView(bool resetCoinTextView);

    // ---- the running round; before the first risk its target is 0 ----
    int CurrentRiskCoins() const { return _currentRiskCoins; }
    int DiffCoins() const { return CurrentCoins - _coinsBeforeLastRisk; }
    bool IsRiskConditionMet() const { return DiffCoins() >= _currentRiskCoins; }

    // ---- the round on offer ----
    int RiskMoves() const { return _riskMoves[_riskMovesIndex]; }
    int NextGoalCoins() const { return _nextGoalCoins; }
    /// Starts that round.
    void IncreaseRiskCounters();

    const std::vector<int>& AllRiskMoves() const { return _riskMoves; }
    /// The amounts by which the target rises.
    const std::vector<int>& AllRiskCoins() const { return _riskCoins; }

private:
    std::vector<int> _riskMoves{DefaultRiskMoves};
    std::vector<int> _riskCoins{DefaultRiskCoins}, _riskCoinsRepeatCounts{1};
    size_t _riskMovesIndex = 0, _riskCoinsIndex = 0;
    int _repeatCount = 0;
    int _currentRiskCoins = 0, _nextGoalCoins = 0, _coinsBeforeLastRisk = 0;
    bool _firstRisk = true;
};
