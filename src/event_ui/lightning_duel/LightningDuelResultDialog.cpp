/*
 * Shows the outcome of a duel and settles it. Initialize compares the two scores once and keeps
 * the answer in _isWon, which decides the texts and what the two buttons do. A win goes through
 * ClaimWithReward, where the next duel is offered only after the coin animation. A loss or a draw
 * goes through ContinueWithoutReward, which offers it straight away.
 */
#include "event_ui/lightning_duel/LightningDuelResultDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "event_ui/lightning_duel/LightningDuelAvatar.h"
#include "event_ui/lightning_duel/LightningDuelBar.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"
#include "home/MainSceneStateService.h"
#include "home/rewards/StarAndCoinWinAnimation.h"

REGISTER_COMPONENT(LightningDuelResultDialog);

static LightningDuelEventService& Duel() { return LightningDuelEventService::Instance(); }

static void OfferNextDuel() {
    Duel().TryShowInfoDialogAutomatically(true);
    Duel().TryProcessEventDataAfterRewardClaim();
}

static Routine PlayCoinCollectAnimation() {
    MainSceneStateService& home = MainSceneStateService::Instance();
    auto locks = home.HoldPageAndActionLocks();
    locks.Add(home.LogicLock);  // the next dialog waits until the coins have landed
    auto& coins =
        CreateFromTemplate<StarAndCoinWinAnimation>("UI/StarAndCoinWin", ScopeManager::MainSceneScope()->ScopeObject());
    co_await coins.StartCoinCollectAnimation(LightningDuelEventService::WinReward);
    // Released before the offer, since a dialog offered under these locks would have to wait for
    // them.
    locks.Release();
    OfferNextDuel();
}

void LightningDuelResultDialog::Describe(Description<LightningDuelResultDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(ClaimButton, DuelBar, PlayerAvatar, OpponentAvatar, InfoText, ActionButtonText, Animator);
    METHOD(PlayWinSfx);
    METHOD(PlayLoseSfx);
}

void LightningDuelResultDialog::Initialize() {
    const int player = Duel().CurrentProgress();
    const int opponent = LightningDuelOpponentService::Instance().CalculateCurrentProgress();
    // A draw counts as not won: 3 against 3 gives false, so the button reads "Continue", no reward
    // is claimed and neither clip is started.
    _isWon = player > opponent;
    PlayerAvatar->InitializeForPlayer();
    OpponentAvatar->InitializeForOpponent();
    // The bar is put at zero first, so that the animated call has a way to travel to the final
    // scores.
    DuelBar->SetBarView(0, 0);
    DuelBar->SetBarViewAnimated(player, opponent, 0);
    if (player != opponent) Animator->Play(_isWon ? "Win" : "Lose");
    InfoText->SetText(_isWon              ? "You won the duel!"
                      : player < opponent ? "You lost the duel!"
                                          : "You drew with your opponent!");
    ActionButtonText->SetText(_isWon ? "Claim" : "Continue");
    ClaimButton->AssignAction([this] { _isWon ? ClaimWithReward() : ContinueWithoutReward(); });
    // With a forced claim the close button is hidden and a click on the backdrop does nothing,
    // which leaves ClaimButton as the way on.
    if (Duel().ShouldForceRewardClaim()) {
        CloseButton->Object()->SetActive(false);
        OnModalBackdropClickAction = {};
    }
    Duel().SetResultDialogShown();
}

void LightningDuelResultDialog::OnCloseButtonPressed() {
    // A winner who closes here does not complete the result flow, so the reward stays open for a
    // later claim. Without a win there is nothing to keep, and closing equals "Continue".
    _isWon ? DefaultCloseButtonAction() : ContinueWithoutReward();
}

void LightningDuelResultDialog::ClaimWithReward() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::LightningDuelClaimButton;
    const bool isPaid = Duel().OnResultFlowCompleted();
    Close();
    // The task belongs to the main scene's scope because the dialog is already closing and could
    // not carry the routine to its end.
    if (isPaid) ScopeManager::MainSceneScope()->CreateTask(PlayCoinCollectAnimation());
}

void LightningDuelResultDialog::ContinueWithoutReward() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::LightningDuelContinueButton;
    Duel().OnResultFlowCompleted();
    OfferNextDuel();
    Close();
}

void LightningDuelResultDialog::PlayWinSfx() { AudioService::Instance().Play(AudioTag::Lightning_Duel_Win); }
void LightningDuelResultDialog::PlayLoseSfx() { AudioService::Instance().Play(AudioTag::Lightning_Duel_Lose); }
