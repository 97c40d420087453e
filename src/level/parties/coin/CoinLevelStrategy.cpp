/*
 * Ties the coin party into the level session: it resets the top panel at the start, answers a win
 * or a loss and adds the party's numbers to the level end data. A win adds a component to the
 * session's scope object, which waits for the board to settle and then reveals the won dialog. The
 * coin numbers are read from LevelCoinPartyService at the time of each call.
 */
#include "level/parties/coin/CoinLevelStrategy.h"
#include "level/GamePlaySceneUI.h"
#include "level/parties/coin/TopPanelControllerCoinParty.h"

#include "analytics/payloads/JsonRewardPackInfo.h"
#include "app/dialog/DialogService.h"
#include "app/text/JsonUtils.h"
#include "board/StateService.h"
#include "data/rewards/RewardType.h"
#include "device/HapticFeedbackService.h"
#include "level/parties/coin/CoinLevelDialogs.h"
#include "level/parties/coin/CoinPartyRiskDialog.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/win/AbstractWinLevel.h"
#include "parties/coin/CoinPartyService.h"

/// Only leads to the won dialog; the risk dialog has paid the coins already.
class CoinWinLevel final : public AbstractWinLevel {
public:
    static void Describe(Description<CoinWinLevel>&) {}

    void OnStart() override {
        AbstractWinLevel::OnStart();
        WinLevelAnimations->Start();
    }

private:
    Routine PlayWinLevelAnimations() override {
        co_await Until(IsBoardAtRest);
        {
            // The hold ends with this block. The board may move again after that, so the loop
            // below polls it until it rests.
            const auto logic = StateService::Instance().LogicLock.Hold();
            co_await Seconds(0.1f);
        }
        while (!IsBoardAtRest()) co_await Seconds(0.1f);
        co_await Seconds(0.2f);
        TryShowWinDialog();
    }

    void ShowWinDialog() override { RevealWonDialog(CoinLevelWonDialog::TemplatePath); }
};

REGISTER_COMPONENT(CoinWinLevel);

void CoinLevelStrategy::OnLevelSessionStart() {
    PartyLevelStrategy::OnLevelSessionStart();
    // A board without possible moves starts anew under the same panel. The level tools play without one.
    if (GamePlaySceneUI::Instance().TopPanelController) TopPanelControllerCoinParty::Current().Display().HideRisk();
}

void CoinLevelStrategy::StartWinSequence() {
    ScopeManager::LevelSessionScope()->ScopeObject()->AddComponent<CoinWinLevel>();
}

// The base method isn't called, so a loss opens the party's own dialog in place of a retry.
void CoinLevelStrategy::LoseLevel() {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    OpenDialog<CoinPartyRiskLostDialog>();
}

int CoinLevelStrategy::GetLevelWinAnalyticsState() { return LevelCoinPartyService::Instance().CurrentCoins; }

void CoinLevelStrategy::FillLevelEndStatusData(Json& json) {
    PartyLevelStrategy::FillLevelEndStatusData(json);
    const LevelCoinPartyService& party = LevelCoinPartyService::Instance();
    json.Set("entry_fee", CoinPartyService::Instance().TryToPlayCoinPartyEntryCost);
    json.Set("coins_collected", party.CurrentCoins);
    // Both lists are the level's whole schedule, not the rounds played. Without level data they
    // are 5 for the moves and 50 for the coins. The coins are the steps between targets, so the
    // first target isn't among them.
    JsonUtils::AddIntArray(json, "risk_moves", party.AllRiskMoves());
    JsonUtils::AddIntArray(json, "risk_coins", party.AllRiskCoins());
    AddRewardIfWon(json, JsonRewardPackInfo(RewardType::Coin, party.CurrentCoins, false));
}
