#pragma once

#include "app/levels/LevelType.h"
#include "level/parties/PartyLevelStrategy.h"

/// The coin party. Only the risk dialog wins it, and it has no retry: the next try is bought in the party dialog.
class CoinLevelStrategy final : public PartyLevelStrategy {
public:
    CoinLevelStrategy() : PartyLevelStrategy(::LevelType::Coin, "Coin") {}

    std::string GetLevelQuitDialogPath() override { return "UI/Party/Coin/CoinPartyQuitDialog"; }
    std::string GetLevelRetryDialogPath() override { return ""; }
    void OnLevelSessionStart() override;
    bool CheckLevelWinCondition() override { return false; }
    void LoseLevel() override;
    void StartWinSequence() override;
    int GetLevelWinAnalyticsState() override;
    void FillLevelEndStatusData(Json& json) override;

protected:
    std::string GetBackgroundPath() override { return "UI/Background/CoinGameplayBackground"; }
    std::string GetTopPanelPath() override { return "UI/GamePlay/GamePlayTopPanelCoinParty"; }
};
