/*
 * Drives the two dialogs that can follow the last move of a coin party: the offer to take or stake
 * the coins, and the notice of a missed target. Taking the coins pays them and wins the level.
 * Staking them sends two numbers flying to the top panel, starts the next round in
 * LevelCoinPartyService and gives up the dialog's part of the main loop lock. The notice leads
 * back to the main scene.
 */
#include "level/parties/coin/CoinPartyRiskDialog.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "board/GameManager.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "data/rewards/RewardGiver.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "home/parties/PartyFlowTasks.h"
#include "level/parties/coin/CoinPartyRiskAnimationController.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/parties/coin/TopPanelControllerCoinParty.h"
#include "parties/coin/CoinPartyService.h"

REGISTER_COMPONENT(CoinPartyRiskDialog);
REGISTER_COMPONENT(CoinPartyRiskLostDialog);

void CoinPartyOutOfMovesDialog::Show(ShowOptions options) {
    DialogBase::Show(options);
    AudioService::Instance().IncreaseStingerStop(0.2f);
    PlayOpeningSound();
}

// Takes back the stinger stop that Show has raised.
void CoinPartyOutOfMovesDialog::Close(CloseOptions options) {
    DialogBase::Close(options);
    AudioService::Instance().DecreaseStingerStop();
}

// ---- the offer ----

void CoinPartyRiskDialog::Describe(Description<CoinPartyRiskDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(InfoRewardCoinText, RiskMoveText, RiskCoinText, ClaimButton, RiskButton);
}

void CoinPartyRiskDialog::Initialize() {
    ClaimButton->AssignAction(UserFlowAction::CoinShowerTakeButton, [this] { OnClaimButtonClicked(); });
    RiskButton->AssignAction(UserFlowAction::CoinShowerRiskButton, [this] { OnRiskButtonClicked(); });
    LevelCoinPartyService& party = LevelCoinPartyService::Instance();
    InfoRewardCoinText->SetText(std::to_string(party.CurrentCoins));
    RiskMoveText->SetText(std::to_string(party.RiskMoves()));
    RiskCoinText->SetText("+" + std::to_string(party.NextGoalCoins()));
    // A plain reset of the text, so that the check mark of the round just finished doesn't play
    // again behind the offer.
    party.UpdateCoinView(true);
}

void CoinPartyRiskDialog::PlayOpeningSound() {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    AudioService::Instance().Play(AudioTag::Coin_Shower_Pop_Up, AudioPlayMode::Frame);
}

// With 0 coins no reward is given, but the level is still won. The payment comes before WinLevel,
// because the win sequence only shows the amount.
void CoinPartyRiskDialog::OnClaimButtonClicked() {
    if (const int coins = LevelCoinPartyService::Instance().CurrentCoins; coins > 0)
        RewardGiver::Give({MakeReward(RewardType::Coin, coins)},
                          {.reason = InventoryChangedData::CoinShowerReward, .holdBack = false});
    Close();
    Level::Instance().GameManager->WinLevel();
}

// Keeps the stinger stop raised for one second around the sound. It runs in the level session's
// scope, as the dialog that starts it closes at once.
static Routine WaitAndPlayAudio() {
    AudioService::Instance().IncreaseStingerStop(0.4f);
    AudioService::Instance().Play(AudioTag::UI_EgoBought, AudioPlayMode::Frame);
    co_await Seconds(1);
    AudioService::Instance().DecreaseStingerStop();
}

void CoinPartyRiskDialog::OnRiskButtonClicked() {
    LevelCoinPartyService& party = LevelCoinPartyService::Instance();
    // Shows the risk panel and empties it before the flights start, since its text is to appear
    // only when the target lands.
    TopPanelControllerCoinParty::Current().Display().OnRiskActivated();
    CoinPartyRiskAnimationController::FlyMoves(party.RiskMoves(), RiskMoveText->Object()->Position());
    CoinPartyRiskAnimationController::FlyTarget(party.NextGoalCoins(), RiskCoinText->Object()->Position());
    // Must come after both flights have read the round on offer: from here on RiskMoves and
    // NextGoalCoins describe the round after it.
    party.IncreaseRiskCounters();
    LevelStatistics::Instance().OnEgoUsed();
    // Both flights already hold this lock themselves, so the decrease doesn't set the board going
    // before they have landed.
    StateService::Instance().MainLoopLock.Decrease();  // raised when the moves ran out
    Close();
    ScopeManager::LevelSessionScope()->CreateTask(WaitAndPlayAudio);
}

// ---- the loss ----

void CoinPartyRiskLostDialog::Describe(Description<CoinPartyRiskLostDialog>& d) {
    d.Base<DialogBase>();
    FIELD(QuitButton);
}

// The staked coins need no deduction here, since it is the claim button that pays them. The party
// dialog is registered for the main scene only if another try can be played.
void CoinPartyRiskLostDialog::Initialize() {
    QuitButton->AssignAction(UserFlowAction::QuitButton, [this] {
        // Also blocks a second tap, which would run this action again.
        SetInteractionsActive(false);  // the level stays open for a few frames
        if (CoinPartyService::Instance().CanPlayAgain())
            std::make_shared<ShowPartyDialogFlowTask>()->Register({.checkAlreadyCompleted = true});
        LogManager::LogInfo(LogTag::Level, "Quited from level.");
        SceneManager::Instance().OpenMainScene();
    });
}

void CoinPartyRiskLostDialog::PlayOpeningSound() {
    AudioService::Instance().Play(AudioTag::UI_OutOfMoves, AudioPlayMode::Frame);
}
