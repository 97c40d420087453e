/*
 * Keeps the coin count and the schedule of risk rounds for one level session. Initialize reads the
 * schedule from the level data, and IncreaseRiskCounters turns the round on offer into the running
 * one and works out the next offer.
 */
#include "level/parties/coin/LevelCoinPartyService.h"

#include "app/text/RepeatedTargetParserUtil.h"
#include "level/GamePlaySceneUI.h"
#include "level/ui/top/AbstractTopPanelController.h"
#include "level/ui/top/CoinDisplay.h"
#include "protocol/level/LevelData.pb.h"

void LevelCoinPartyService::Initialize(const Data::Level::LevelData& levelData) {
    if (levelData.riskmoves_size() > 0) _riskMoves.assign(levelData.riskmoves().begin(), levelData.riskmoves().end());
    if (levelData.riskcoins_size() > 0) _nextGoalCoins = std::stoi(levelData.riskcoins(0));
    // The first entry is the first target, and the later ones are the steps added to it.
    if (levelData.riskcoins_size() > 1) {
        auto steps = RepeatedTargetParserUtil::ParseRepeatedTarget(
            {levelData.riskcoins().begin() + 1, levelData.riskcoins().end()}, LogTag::CoinParty,
            "Coin party level data with version " + levelData.version() + " has corrupted countdown data!",
            "Coin party level data loaded as: ");
        _riskCoins = std::move(steps.values);
        _riskCoinsRepeatCounts = std::move(steps.repeatCounts);
    }
    UpdateCoinView(true);
}

void LevelCoinPartyService::UpdateCoinView(bool resetCoinTextView) {
    const auto& topPanel = GamePlaySceneUI::Instance().TopPanelController;
    CoinDisplay* const display = topPanel ? topPanel->GetCoinDisplay() : nullptr;
    if (!display) return;
    // Before the first risk the target is 0 and would count as met, hence the check for a stake.
    if (_coinsBeforeLastRisk != 0 && !resetCoinTextView && IsRiskConditionMet()) display->PlayGoalCheckAnimation();
    display->SetText(std::to_string(CurrentCoins), {0.34f, -0.212f}, TextAlignment::Center, 5.5f);
}

// With a first target of 10, steps 20 and 30 and repeat counts 2 and 1, the targets run 10, 30,
// 50, 80, 110. The last step then repeats.
void LevelCoinPartyService::IncreaseRiskCounters() {
    _currentRiskCoins = _nextGoalCoins;
    _coinsBeforeLastRisk = CurrentCoins;
    // The first risk doesn't count as a repeat, because its step is only added below.
    if (!std::exchange(_firstRisk, false) && ++_repeatCount >= _riskCoinsRepeatCounts[_riskCoinsIndex]) {
        _riskCoinsIndex = std::min(_riskCoinsIndex + 1, _riskCoins.size() - 1);
        _repeatCount = 0;
    }
    _nextGoalCoins += _riskCoins[_riskCoinsIndex];
    _riskMovesIndex = std::min(_riskMovesIndex + 1, _riskMoves.size() - 1);
}
