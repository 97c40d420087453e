#include "home/daily_bonus/DailyBonusDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/ui/effects/JapaneseSunShaderController.h"
#include "app/ui/text/TeleTypeTextAnimation.h"
#include "data/rewards/DailyBonusService.h"
#include "data/rewards/RewardGiver.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "home/MainSceneStateService.h"
#include "home/daily_bonus/DailyBonusEntry.h"
#include "home/daily_bonus/ScratchArea.h"
#include "home/rewards/contents/BaseChestReward.h"

REGISTER_COMPONENT(DailyBonusDialog);

static constexpr int Lift = 100;  // sorting orders; once lifts a card above the dimming, twice an icon above its cover

static void LiftRenderers(SceneObject& root) {
    for (Sortable* const sortable : root.GetComponentsBelow<Sortable>(Inactive::Include)) sortable->ShiftOrder(Lift);
}

void DailyBonusDialog::Describe(Description<DailyBonusDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(DailyBonusEntries, DailyBonusDialogAnimator, CardBackParticles, RewardShowParticle);
    FIELDS(RewardBackgroundSpriteRenderer, JapaneseSunShaderController, TeleTypeTextAnimations, TitleTextParent);
}

void DailyBonusDialog::Initialize() {
    const RewardList rewards = DailyBonusService::Instance().GetDailyBonusRewards();
    for (size_t i = 0; i < DailyBonusEntries.size(); ++i) {
        DailyBonusEntry& entry = *DailyBonusEntries[i];
        entry.Initialize(rewards.at(i));
        entry.ScratchArea->OnScratchStarted = [this, &entry] { Pick(entry); };
        entry.ScratchArea->OnScratchCompleted = [this] { PlayClaimAnimation(); };
    }
    StartRoutine(AnimateTeletypeText(), {.whileInactive = true});
}

Routine DailyBonusDialog::AnimateTeletypeText() {
    co_await Seconds(0.2f);
    AudioService::Instance().Play(AudioTag::Daily_Bonus_Writings);
    for (const Ref<TeleTypeTextAnimation>& text : TeleTypeTextAnimations)
        StartRoutine(text->Animate(), {.whileInactive = true});
}

void DailyBonusDialog::SetInteractionsActive(bool active) {
    // Coming back from under another dialog must not allow a second pick.
    for (const Ref<DailyBonusEntry>& entry : DailyBonusEntries)
        entry->ScratchArea->SetActive(active && (!_pickedEntry || entry == _pickedEntry));
}

void DailyBonusDialog::Pick(DailyBonusEntry& entry) {
    _pickedEntry = &entry;
    _pickedIcon = entry.Icon();
    for (const Ref<DailyBonusEntry>& other : DailyBonusEntries)
        if (other != _pickedEntry) other->ScratchArea->SetActive(false);
    RewardBackgroundSpriteRenderer->SetEnabled(true);
    FadeTo(RewardBackgroundSpriteRenderer, 0.39f, 0.12f).SetEase(Ease::OutQuad);
    LiftRenderers(*entry.Object());
    _pickedIcon->GlowParticle->Object()->SetActive(true);
    _pickedIcon->PlayParticles();

    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::DailyBonusClaimed;
    DailyBonusService::Instance().ClaimDailyBonus(entry.Reward());
    _isRewardHeldBack = true;
}

void DailyBonusDialog::PlayClaimAnimation() {
    SceneObject* const icon = _pickedIcon->Object();
    LiftRenderers(*icon);
    Sequence claim(this);
    claim.Insert(0, FadeTo(_pickedEntry->ScratchArea->SpriteRenderer, 0, 0.2f));
    claim.InsertCallback(0.2f, [this] { PlayRevealAnimations(); });
    claim.InsertCallback(0.6f, [this] { CardBackParticles->Stop(StopMode::StopAndClear); });
    claim.InsertCallback(0.7f, [this] {
        RewardShowParticle->Object()->SetPosition(_pickedEntry->Object()->Position());
        RewardShowParticle->Play();
    });
    claim.Insert(0.7f, ScaleBy(icon, 1.05f, 0.1f));
    claim.InsertCallback(0.8f, [] { AudioService::Instance().Play(AudioTag::Gameplay_UI_ScoreStar); });
    claim.InsertCallback(1.5f, [this, icon] {
        icon->SetParent(ScopeManager::MainSceneScope()->ScopeObject());
        RewardShowParticle->Stop();
        FadeDialogRenderers(0, 0.3f);
    });
    claim.InsertCallback(1.55f,
                         [] { HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium); });
    claim.Insert(1.6f, MoveWorldTo(icon, Vec2(), 0.45f).SetEase(Ease::OutSine));
    claim.Insert(1.6f, ScaleTo(icon, 2.5f, 0.45f).SetEase(Ease::OutSine));
    claim.InsertCallback(2.35f, [this] { SendRewardOff(); });
}

void DailyBonusDialog::PlayRevealAnimations() {
    for (const Ref<DailyBonusEntry>& entry : DailyBonusEntries)
        if (entry != _pickedEntry) entry->ScratchArea->AutoScratch();
}

void DailyBonusDialog::FadeDialogRenderers(float endValue, float duration) {
    DailyBonusDialogAnimator->SetEnabled(false);
    Sequence fade(this);
    fade.Insert(0, ScaleTo(TitleTextParent, 0, 0.15f).SetEase(Ease::InSine));
    for (SpriteRenderer* const sprite : Object()->GetComponentsBelow<SpriteRenderer>())
        fade.Insert(0, FadeTo(sprite, endValue, duration));
    for (Text* const text : Object()->GetComponentsBelow<Text>()) fade.Insert(0, FadeTo(text, endValue, duration));
    fade.Insert(0, JapaneseSunShaderController->FadeOut(duration));
}

void DailyBonusDialog::SendRewardOff() {
    // The backdrop no longer keeps touches from the home scene.
    _homeButtonLocks = MainSceneStateService::Instance().HoldAllButtonLocks();
    ModalBackdropService::Instance().FadeOut(0.4f);
    _pickedIcon->StartCollectToSourceAnimation(WhileAlive([this] {
        _isRewardHeldBack = false;
        Close();
    }));
}

void DailyBonusDialog::OnDestroy() {
    _homeButtonLocks.Release();
    if (_pickedIcon) Destroy(_pickedIcon->Object());
    if (_isRewardHeldBack && !ScopeManager::IsApplicationQuit) RewardGiver::ReleaseHeldBack();
    DialogBase::OnDestroy();
}
