/*
 * Sends a reward that is shown alone to its destination: coins burst out, lives fly to the life
 * panel, boosters and the double cube fly to the play button. `Initialize` stores the data and
 * fills in the view. `StartCollectToSourceAnimation` then fades the host, stops the glow and trail
 * and starts the flight. The flight's completion callback reports to the host, so the host must
 * exist until the landing.
 */
#include "home/rewards/views/SingleRewards.h"

#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "events/marathon/MarathonEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/rewards/CoinRewardAnimationUtil.h"
#include "home/rewards/RewardFlight.h"
#include "home/rewards/views/RewardBadge.h"

REGISTER_COMPONENT(RewardCoinBasket);
REGISTER_COMPONENT(RewardCoins);
REGISTER_COMPONENT(RewardHeart);
REGISTER_COMPONENT(RewardSpecialItem);
REGISTER_COMPONENT(RewardDoubleCube);

// `particles` decides how glow and trail end: coins let the live particles play out, the other
// views remove them at once.
static void BeginLeaving(RewardBase& view, IClaimAnimation& host, StopMode particles) {
    host.PlayFadeOutAnimation();
    view.GlowParticle->Stop(particles);
    view.TrailParticle->Stop(particles);
}

static Sequence FlyToPlayButton(RewardBase& view, IClaimAnimation& host) {
    BeginLeaving(view, host, StopMode::StopAndClear);
    AudioService::Instance().Play(AudioTag::Main_Reward_Button_Hit);
    return RewardFlight::SlowlyToPlayButton(view);
}

// ---- coins ----

void RewardCoinBasket::StartCollectToSourceAnimation(IClaimAnimation& host) {
    BeginLeaving(*this, host, StopMode::StopEmitting);
    Sequence flight(this);
    // The number of flying coins does not follow the amount: a reward of 250 passes 250 as
    // `claimCoinAmount` and still shows ten.
    CoinRewardAnimationUtil::AppendDefaultCoinAnimation(flight, {.scaleTransform = Object(),
                                                                 .gameObject = Object(),
                                                                 .rotateCoinParentTransform = host.GetTransform(),
                                                                 .rotateCoinPosition = Object()->Position(),
                                                                 .claimCoinAmount = RewardData->Amount,
                                                                 .coinAssetCount = CoinAssetCount,
                                                                 .sortingOffset = host.GetSortingOffset().Order});
    flight.OnComplete([&host] { host.OnAnimationFinished(true); });
}

void RewardCoins::Describe(Description<RewardCoins>& d) {
    d.Base<RewardCoinBasket>();
    FIELDS(RewardBadge, AmountText);
}

void RewardCoins::Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) {
    RewardBase::Initialize(std::move(rewardData), host);
    // The parameter has been moved from by now, so the amount must come from the member.
    AmountText->SetText(std::to_string(RewardData->Amount));
}

// ---- lives ----

void RewardHeart::Describe(Description<RewardHeart>& d) {
    d.Base<RewardBase>();
    FIELDS(UnlimitedIcon, RewardBadge);
}

void RewardHeart::Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) {
    RewardBase::Initialize(std::move(rewardData), host);
    RewardBadge->Initialize(InventoryType::Life, RewardData->Amount, RewardData->IsUnlimited);
    UnlimitedIcon->SetActive(RewardData->IsUnlimited);
}

void RewardHeart::StartCollectToSourceAnimation(IClaimAnimation& host) {
    BeginLeaving(*this, host, StopMode::StopAndClear);
    // Reads the amount on landing, so the view must still exist then. The panel is updated before
    // the host is told.
    RewardFlight::ToLifePanel(*this, 1.2f, 0.5f).OnComplete([this, &host] {
        RewardFlight::LandOnLifePanel(RewardData->Amount, RewardData->IsUnlimited);
        host.OnAnimationFinished(true);
    });
}

// ---- boosters and the double cube ----

void RewardSpecialItem::Describe(Description<RewardSpecialItem>& d) {
    d.Base<RewardBase>();
    FIELDS(SpecialItemSpriteRenderer, ItemSprites, UnlimitedIcon);
}

void RewardSpecialItem::Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) {
    RewardBase::Initialize(std::move(rewardData), host);
    // `Hammer` gives 0 and the type after it 1. A type before `Hammer` gives a negative
    // difference, which turns into a huge `size_t`, fails the size check and falls back to sprite
    // 0, as does a type past the end of the list. `ItemSprites` must not be empty, or `at` throws.
    const auto index = size_t(int(RewardData->RewardType) - int(RewardType::Hammer));
    SpecialItemSpriteRenderer->SetSprite(ItemSprites.at(index < ItemSprites.size() ? index : 0));
    UnlimitedIcon->SetActive(RewardData->IsUnlimited);
}

void RewardSpecialItem::StartCollectToSourceAnimation(IClaimAnimation& host) {
    FlyToPlayButton(*this, host).OnComplete([&host] {
        host.OnAnimationFinished(true);
        RewardFlight::LandOnPlayButton();
    });
}

void RewardDoubleCube::StartCollectToSourceAnimation(IClaimAnimation& host) {
    // The minutes are copied into the callback, so it reads nothing from the view once the host
    // has been told. The time is added before the timer is asked to show.
    FlyToPlayButton(*this, host).OnComplete([&host, minutes = RewardData->Amount] {
        host.OnAnimationFinished(true);
        MarathonEventService::Instance().AddScoreMultiplierTime(minutes);
        RewardFlight::LandOnPlayButton();
        MainSceneUI::Instance().Panels->TryShowMarathonScoreMultiplierTimer(false);
    });
}
