/*
 * Lets the player keep one of two rewards. `Initialize` builds each option hidden on its card, the
 * reveal shows both and opens them to taps, and a tap hands the card to the parent. The parent
 * reports the choice, fades the host and the other card, and waits for the chosen option's flight
 * before it tells the host that all is finished. The reveal needs the option views, so
 * `Initialize` must come first.
 */
#include "home/rewards/views/RewardSelectable.h"

#include "app/camera/CameraService.h"
#include "app/curves/TimeBasedBezierCurve.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "home/rewards/contents/BaseChestReward.h"

REGISTER_COMPONENT(SelectableCard);
REGISTER_COMPONENT(RewardSelectable);

static constexpr float CardFadeDuration = 5 / 12.0f;

// ---- a card ----

void SelectableCard::Describe(Description<SelectableCard>& d) {
    FIELDS(AnimationContainer, ScaleContainer, ClaimButtonContainer, Face, HitParticle, GlowParticle, TapToClaimButton);
}

static std::string OptionTemplatePath(RewardType type) {
    const std::string path = "UI/DidaRuvu/Reward/ChestRewardSelectable";
    if (type == RewardType::Life) return path + "Heart";
    return path + (type == RewardType::Coin ? "Coins" : "SpecialItem");
}

void SelectableCard::Initialize(std::shared_ptr<::RewardData> rewardData, RewardSelectable& parent) {
    RewardData = std::move(rewardData);
    ClaimButtonContainer->SetActive(false);
    ScaleContainer->SetLocalScale(1);
    _baseChestReward =
        &CreateFromTemplate<BaseChestReward>(OptionTemplatePath(RewardData->RewardType), ScaleContainer.Get());
    _baseChestReward->InitializeWith(*RewardData);
    _baseChestReward->Object()->SetLocalScale(2);
    // Stays hidden until `PlayHitActions`, so the option is not given away early.
    _baseChestReward->Object()->SetActive(false);

    // This check never reports a lock, so `_tapEnabled` alone holds taps back before the reveal
    // and after the choice.
    TapToClaimButton->AssignLockCheck([] { return false; });
    TapToClaimButton->AssignAction([this, &parent] {
        if (_tapEnabled) parent.PlayAnimation(*this);
    });
}

void SelectableCard::SetTapEnabled(bool enabled) { _tapEnabled = TapToClaimButton->SoundEnabled = enabled; }

void SelectableCard::PlayHitActions() {
    SetTapEnabled(true);
    _baseChestReward->Object()->SetActive(true);
    ClaimButtonContainer->SetActive(true);
    HitParticle->Play();
    GlowParticle->Play();
}

void SelectableCard::Withdraw() {
    SetTapEnabled(false);
    ClaimButtonContainer->SetActive(false);
    GlowParticle->Object()->SetActive(false);
    FadeBelowTo(Face, 0, CardFadeDuration).SetEase(Ease::InOutSine);
}

void SelectableCard::PlayDisappearAnimation() {
    Withdraw();
    _baseChestReward->FadeOut(CardFadeDuration);
}

// Only coins shrink before they leave. For other types the result is 0 and the flight can start at
// once.
float SelectableCard::PlayCollectAnimation() {
    Withdraw();
    if (RewardData->RewardType != RewardType::Coin) return 0;
    Sequence shrink(this);
    shrink.Append(MoveYTo(AnimationContainer, 0.31907f, 0.25f).SetEase(Ease::InOutSine));
    shrink.Join(ScaleTo(AnimationContainer, 0.11368f, 0.25f).SetEase(Ease::InOutSine));
    // Begins at about 0.58 s, when the 0.25 s shrink and the 0.42 s fade of the face are over.
    shrink.InsertCallback(35 / 60.0f, [this] { _baseChestReward->FadeOut(1 / 12.0f); });
    return shrink.Duration();
}

Routine SelectableCard::PlayRewardAnimation() {
    co_await Seconds(_baseChestReward->StartCollectToSourceAnimation() + 1 / 12.0);
}

// ---- the choice ----

void RewardSelectable::Describe(Description<RewardSelectable>& d) {
    d.Base<RewardBase>();
    FIELDS(CardContainer, ClosedCards, LeftCard, RightCard);
}

void RewardSelectable::Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) {
    RewardBase::Initialize(std::move(rewardData), host);
    // The cards bring their own glow, which they play on the reveal.
    GlowParticle->Object()->SetActive(false);
    // `Rewards` must hold at least two entries; the first goes left, the second right.
    LeftCard->Initialize(RewardData->Rewards.at(0), *this);
    RightCard->Initialize(RewardData->Rewards.at(1), *this);
}

void RewardSelectable::PlayHitActions() {
    RewardBase::PlayHitActions();
    TrailParticle->Stop(StopMode::StopAndClear);
    ClosedCards->SetActive(false);
    CardContainer->SetActive(true);
    LeftCard->PlayHitActions();
    RightCard->PlayHitActions();
}

void RewardSelectable::PlayAnimation(SelectableCard& selectedCard) {
    // The flag is set before the routine starts, so if both cards are tapped in quick succession,
    // the second tap does nothing.
    if (!std::exchange(_isChosen, true)) StartRoutine(PlayAnimationInternal(&selectedCard), {.whileInactive = true});
}

// The card comes as a `Ref` by value because the routine is still running after the tap handler
// has returned.
Routine RewardSelectable::PlayAnimationInternal(Ref<SelectableCard> selectedCard) {
    if (OnRewardSelected) OnRewardSelected(selectedCard->RewardData);
    RewardClaimAnimation->PlayFadeOutAnimation();
    (selectedCard == LeftCard ? RightCard : LeftCard)->PlayDisappearAnimation();
    if (const float wait = selectedCard->PlayCollectAnimation(); wait > 0) co_await Seconds(wait);
    co_await selectedCard->PlayRewardAnimation();
    RewardClaimAnimation->OnAnimationFinished(true);
}

Routine RewardSelectable::PlayMarathonClaimAnimation() {
    const Vec3 rest(0, 0.028f * CameraService::Instance().ScreenHeight, 0);
    // The curve ends 2.5 units above the resting point, and the last move drops the view onto it.
    // With a screen height of 20, `rest` is at y 0.56 and the curve ends at 3.06. The cards open
    // after 0.8 + 0.2 + 0.2 = 1.2 s.
    co_await TimeBasedBezierCurveExtensions::MoveToCurve(Object(), Object()->Position() + Vec3(-1, -9, 0),
                                                         rest + Vec3(0, 2.5f, 0), 0.8f, EaseFunctions::Sinusoidal::In);
    co_await Seconds(0.2);
    co_await MoveWorldTo(Object(), rest, 0.2f).SetEase(Ease::InSine);
    AudioService::Instance().Play(AudioTag::Selectable_Card_Reward_Reveal_Hit);
    PlayHitActions();
}
