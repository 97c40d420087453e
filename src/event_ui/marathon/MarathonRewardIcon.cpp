/*
 * Shows a step's reward and plays its way from the bar to the player. SetReward picks the picture
 * and badge and puts the icon at its rest place. For a claim, StartRewardClaimAnimations lifts it
 * to the dialog layer and the screen's middle, and PlayRewardClaimAnimation later sends it to its
 * goal by reward type and switches it off. PlayChangeRewardAnimation brings it back with the next
 * reward, undoing the layer, place and scale that the claim changed.
 */
#include "event_ui/marathon/MarathonRewardIcon.h"

#include "app/camera/CameraService.h"
#include "app/curves/TimeBasedBezierCurve.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "events/marathon/MarathonEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/LifePanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/CoinRewardAnimationUtil.h"
#include "home/rewards/RewardFlight.h"

REGISTER_COMPONENT(MarathonRewardIcon);

using Icon = MarathonRewardIcon;
using Curves = TimeBasedBezierCurveExtensions;

static constexpr float RiseDuration = 0.55f, RestHeight = 0.028f;  // the height is a share of the screen's
static constexpr float RecoilDuration = 8 / 60.0f, FlightDuration = 0.4f;

struct Icon::Flight {
    Vec3 recoil, bend;  // from the start
    Vec3 target;
    float endScale;
};

void Icon::Picture::Describe(Description<Picture>& d) { FIELDS(Sprite, Scale, Position); }

void Icon::Describe(Description<Icon>& d) {
    FIELDS(Content, AmountBadgeHolder, IconSprite, AmountBadgeSprite, AmountBadgeInfinitySprite, HeartInfinitySprite,
           AmountText, Animator, AppearParticle, ClaimParticle, GlowParticle, BounceParticle, RewardSprites,
           BadgeSprites);
}

// ---- the picture ----

static size_t PictureIndexOf(const RewardData& reward) {
    // The numbers index RewardSprites, so they must keep the order of that list. A chest is told
    // apart by colour: red gives 4, blue 11, others 12.
    switch (reward.RewardType) {
        case RewardType::Bomb: return 1;
        case RewardType::Plane: return 2;
        case RewardType::Life: return 3;
        case RewardType::Selectable: return 5;
        case RewardType::Coin: return 6;
        case RewardType::Hammer: return 7;
        case RewardType::AnvilGlove: return 8;
        case RewardType::Dice: return 9;
        case RewardType::DoubleCube: return 10;
        case RewardType::Chest:
            switch (MarathonEventData::GetChestColor(reward)) {
                case MarathonEventData::RedChest: return 4;
                case MarathonEventData::BlueChest: return 11;
                default: return 12;
            }
        // Rockets use picture 0, as does a type without a case above.
        default: return 0;
    }
}

void Icon::SetReward(std::shared_ptr<RewardData> reward, int step) {
    // The step is set before the move below leaves the pointer empty. A null reward gives step 0
    // and three rockets.
    _currentStep = reward ? step : 0;
    _currentReward = reward ? std::move(reward) : MakeReward(RewardType::Rocket, 3);
    const Picture& picture = RewardSprites.at(PictureIndexOf(*_currentReward));
    IconSprite->SetSprite(picture.Sprite);
    IconSprite->Object()->SetLocalScale(picture.Scale);
    IconSprite->Object()->SetLocalPosition(picture.Position);
    PrepareAmountBadge();

    // The first call records the rest place and scale, so it has to come before a claim moves the
    // icon. Later calls return to them.
    if (!_restPositionAndScale) _restPositionAndScale = {Object()->LocalPosition(), Object()->LocalScale()};
    Object()->SetLocalPosition(_restPositionAndScale->first);
    Object()->SetLocalScale(_restPositionAndScale->second);
}

void Icon::PrepareAmountBadge() {
    enum Plate { BoosterPlate, AmountPlate, MinutesPlate };
    const RewardData& reward = *_currentReward;
    const bool isCoin = reward.RewardType == RewardType::Coin, isLife = reward.RewardType == RewardType::Life;
    const bool countsMinutes = !isCoin && (reward.IsUnlimited || reward.RewardType == RewardType::DoubleCube);
    // Unlimited lives count minutes but keep the amount plate: 30 of them read "30m" with the
    // heart's infinity sign. A plain bomb reward of 3 reads "x3", 100 coins read "100", and an
    // unlimited bomb of 15 reads "15m" on the minutes plate.
    const Plate plate = isCoin || isLife ? AmountPlate : countsMinutes ? MinutesPlate : BoosterPlate;

    AmountBadgeHolder->SetActive(reward.RewardType != RewardType::Chest && reward.RewardType != RewardType::Selectable);
    AmountBadgeSprite->SetSprite(BadgeSprites.at(plate));
    AmountBadgeInfinitySprite->SetEnabled(plate == MinutesPlate);
    HeartInfinitySprite->SetEnabled(isLife && reward.IsUnlimited);
    AmountText->SetText(Format(isCoin ? "{0}" : countsMinutes ? "{0}m" : "x{0}", reward.Amount));
    // The x is set in both cases because the icon is reused; a shift left from a minutes plate
    // would push the next amount aside.
    AmountText->Object()->SetLocalPosition(
        Vec2(plate == MinutesPlate ? 0.23f : 0, AmountText->Object()->LocalPosition().y));
    AmountText->SetSize({plate == AmountPlate ? 0.7f : 0.52f, 0.3432f});
}

void Icon::SetSortingLayerId(int layerId) { ApplySortingOffset(*Content, {layerId, 0}); }

void Icon::StopParticles() {
    ClaimParticle->Stop();
    // Clearing removes the particles already alive too, so no glow lingers when the icon leaves.
    GlowParticle->Stop(StopMode::StopAndClear);
}

void Icon::Hide() {
    StopParticles();
    Content->SetActive(false);
}

void Icon::PlayChangeRewardAnimation(std::shared_ptr<RewardData> reward, int step) {
    // These two would start by themselves when the icon is activated.
    ClaimParticle->Object()->SetActive(false);
    GlowParticle->Object()->SetActive(false);
    // Activated before the animator and particles are played, since a claim leaves the object
    // inactive.
    Object()->SetActive(true);
    Content->SetActive(true);
    SetReward(std::move(reward), step);
    SetSortingLayerId(SortingLayerUtils::UiLayerId);
    Animator->PlayAt("appear", 0);
    AppearParticle->Play();
    AudioService::Instance().Play(AudioTag::Marathon_Progress_Bar_Item_Appear);
}

// ---- the claim ----

Routine Icon::StartRewardClaimAnimations() {
    SetSortingLayerId(SortingLayerUtils::DialogLayerId);
    ClaimParticle->Object()->SetActive(true);
    const RewardType type = _currentReward->RewardType;
    const bool isSlim = type == RewardType::Hammer || type == RewardType::AnvilGlove;
    const float scale = type == RewardType::Chest ? 4 : isSlim ? 2.75f : 2.5f;
    // Runs beside the rise below without being awaited. Its parts add up to RiseDuration: a bomb
    // grows to 2.875 in about 0.39 seconds and settles at 2.5 in the remaining 0.16.
    Sequence grow(this);
    grow.Append(ScaleTo(Object(), 1.15f * scale, RiseDuration * 5 / 7).SetEase(Ease::InOutSine));
    grow.Append(ScaleTo(Object(), scale, RiseDuration * 2 / 7).SetEase(Ease::InSine));
    co_await Curves::MoveToCurve(Object(), Object()->Position() - Vec3(0, 3, 0),
                                 {0, RestHeight * CameraService::Instance().ScreenHeight, 0}, RiseDuration,
                                 EaseFunctions::Sinusoidal::In);
    Animator->PlayAt("bounce", 0);
    BounceParticle->Play();
    GlowParticle->Object()->SetActive(true);
}

Routine Icon::PlayRewardClaimAnimation(int eventId) {
    AudioService::Instance().Play(AudioTag::Marathon_Reward_Button_Hit);
    const Ref<Panels> panels = MainSceneUI::Instance().Panels;
    // A copy, so that type and amount stay the same across the awaits even if another reward is
    // set.
    const RewardData reward = *_currentReward;
    if (reward.RewardType == RewardType::Coin) {
        co_await PlayCollectCoins();
    } else if (reward.RewardType == RewardType::Life) {
        const Vec3 heart = panels->TopPanel->LifePanel->GetRestPosition(LifePanel::IconPlace);
        co_await Fly({.recoil = {0.5f, -1, 0}, .bend = {-3.5f, 2.5f, 0}, .target = heart, .endScale = 1.375f});
        RewardFlight::LandOnLifePanel(reward.Amount, reward.IsUnlimited);
    } else {
        const Vec3 button = panels->PlayButtonPosition() + Vec3(0, 0.5f, 0);
        co_await Fly({.recoil = {0.5f, 1, 0}, .bend = {-2.5f, -2.5f, 0}, .target = button, .endScale = 1.5f});
        RewardFlight::LandOnPlayButton();
        if (reward.RewardType == RewardType::DoubleCube) {
            // Given on landing, before the timer is asked to show, as the timer reads the
            // multiplier's remaining time.
            MarathonEventService::Instance().ClaimDoubleScore({eventId, _currentStep});
            panels->TryShowMarathonScoreMultiplierTimer(false);
        }
    }
    Object()->SetActive(false);
}

Routine Icon::PlayCollectCoins() {
    StopParticles();
    Animator->Play("disappear");
    co_await Seconds(0.1);
    Sequence coins(this);
    CoinRewardAnimationUtil::AppendDefaultCoinAnimation(
        coins, {.rotateCoinParentTransform = ScopeManager::MainSceneScope()->ScopeObject(),
                .claimCoinAmount = _currentReward->Amount});
    co_await coins;
}

Routine Icon::Fly(Flight flight) {
    StopParticles();
    // Taken before the recoil, so recoil and bend are both offsets from the same point, while the
    // target is a world position.
    const Vec3 start = Object()->Position();
    Sequence recoil(this);
    recoil.Append(MoveWorldTo(Object(), start + flight.recoil, RecoilDuration).SetEase(Ease::OutSine));
    recoil.Join(ScaleBy(Object(), 1.2f, RecoilDuration).SetEase(Ease::InOutSine));
    co_await recoil;
    Tween shrink = ScaleTo(Object(), flight.endScale, FlightDuration).SetEase(Ease::OutSine);
    co_await Curves::MoveToCurve(Object(), start + flight.bend, flight.target, FlightDuration,
                                 EaseFunctions::Sinusoidal::In);
    // Both tweens last 0.4 seconds; ending the scaling here keeps it from touching the icon after
    // landing.
    shrink.Kill();
}
