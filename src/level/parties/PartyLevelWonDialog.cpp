/*
 * Runs the prize part of the parties' won dialogs: a subclass names the animator state and the
 * frame count, and PlayReward starts that state and both text fades together.
 */
#include "level/parties/PartyLevelWonDialog.h"

#include "app/ui/text/TeleTypeTextAnimation.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/text/Text.h"

static constexpr int InfoTextFrameCount = 30;

void PartyLevelWonDialog::Describe(Description<PartyLevelWonDialog>& d) {
    d.Base<AbstractLevelWonDialog>();
    FIELDS(TeleTypeTextAnimations, InfoText);
}

void PartyLevelWonDialog::PlayReward(const char* state, int continueFrameCount) {
    StartTextFadeIn(*InfoText, InfoTextFrameCount, ContinueTextFadeInDuration);
    Animator->PlayAt(state, 0);
    StartContinueTextFadeInSequence(continueFrameCount);
}

Routine PartyLevelWonDialog::AnimateTeletypeText() {
    // The dialog may be gone after the delay, so the routine checks its own Ref before it touches
    // the texts.
    const Ref<PartyLevelWonDialog> self = this;
    co_await Seconds(TeleTypeStartDelay);
    if (!self) co_return;
    for (const auto& text : TeleTypeTextAnimations) StartRoutine(text->Animate());
}

void CoinPrizeWonDialog::Describe(Description<CoinPrizeWonDialog>& d) {
    d.Base<PartyLevelWonDialog>();
    FIELD(CoinCountText);
}

void CoinPrizeWonDialog::AnimateReward() {
    CoinCountText->SetText(std::to_string(CoinsWon()));
    PlayReward("Reward", 60);
    // The task belongs to the level session and captures nothing, so the delayed sound doesn't
    // depend on the dialog.
    ScopeManager::LevelSessionScope()->CreateTask([]() -> Routine {
        co_await Seconds(0.25f);
        AudioService::Instance().Play(AudioTag::Coin_Shower_Reward, AudioPlayMode::Frame);
    });
}
