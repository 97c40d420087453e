#include "home/rewards/StarAndCoinWinAnimation.h"

#include "app/resources/CreateFromTemplate.h"
#include "app/scopes/ServiceScope.h"
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/util/Random.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/StarPanel.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/CoinRewardAnimationUtil.h"
#include "home/rewards/HomeCoinCollectAnimation.h"

REGISTER_COMPONENT(StarAndCoinWinAnimation);

static constexpr float Frame = 1.0f / 60;
static constexpr float StarBelowBarTop = 0.55f;
static constexpr float CoinFlightStart = 0.75f;
static constexpr float PlayingTime = 95 * Frame;

void StarAndCoinWinAnimation::Describe(Description<StarAndCoinWinAnimation>& d) {
    FIELDS(StarSprite, CoinsContainer, StarTrailParticle, CoinAmountText);
}

void StarAndCoinWinAnimation::OnDestroy() {
    _starCollectSequence.Kill();
    _coinCollectSequence.Kill();
}

Routine StarAndCoinWinAnimation::StartCollectAnimations(int coinAmount) {
    ServiceScope* const home = ScopeManager::MainSceneScope();
    const auto star = home->CreateTask([this] { return PlayStarCollectAnimation(); });
    const auto coins = home->CreateTask([this, coinAmount] { return PlayCoinCollectAnimation(coinAmount); });
    co_await While([star, coins] { return star->IsRunning() || coins->IsRunning(); });
}

Routine StarAndCoinWinAnimation::StartCoinCollectAnimation(int coinAmount) {
    StarSprite->Object()->SetActive(false);
    co_await PlayCoinCollectAnimation(coinAmount);
}

Routine StarAndCoinWinAnimation::PlayStarCollectAnimation() {
    co_await Seconds(0.1f);
    StarTrailParticle->Play();
    const TopPanel& topPanel = *MainSceneUI::Instance().Panels->TopPanel;
    const Vec3 target{topPanel.StarPanel->GetStarIconPosition().x,
                      topPanel.GetTopPosition() - StarBelowBarTop * topPanel.Object()->Scale().y, 0};
    SceneObject* const star = StarSprite->Object();

    _starCollectSequence.Kill();
    _starCollectSequence = Sequence(this);
    _starCollectSequence.Insert(0, MoveWorldTo(star, target, 0.6f).SetEase(Ease::InSine));
    _starCollectSequence.Insert(0, RotateTo(star, -200, 0.6f));
    _starCollectSequence.Insert(0, ScaleTo(star, 0.25f, 0.6f));
    _starCollectSequence.InsertCallback(
        0.06f, [] { AudioService::Instance().Play(AudioTag::Main_LevelWin_Star_Raise_Shimmer); });
    _starCollectSequence.Insert(0.525f, FadeTo(StarSprite, 0, 0.075f));
    _starCollectSequence.InsertCallback(0.6f, [] { AudioService::Instance().Play(AudioTag::Main_LevelWin_Star_Hit); });
    co_await _starCollectSequence;
    StarTrailParticle->Stop();
    topPanel.StarPanel->PlayHitAnimation();
}

void StarAndCoinWinAnimation::InsertCoin(Sequence& sequence, int k, SceneObject* parent, int coinAmount) {
    auto& coin = CreateFromTemplate<HomeCoinCollectAnimation>("UI/DidaRuvu/Reward/CoinSpriteRotate", parent);
    SceneObject* const object = coin.Object();
    object->SetPosition(CoinsContainer->Position() + Vec3(Random::Number(-0.3f, 0.3f), Random::Number(-0.3f, 0.3f), 0));
    object->SetLocalScale(0.7f);
    object->SetActive(false);
    coin.CoinSprite->SetColor({1, 1, 1, 0});

    const float appear = float(15 + 5 * k) * Frame, arrival = float(71 + 3 * k) * Frame;
    const Vec2 scatter{Random::Number(-1.3f, 0.4f), Random::Number(-1.4f, 0.6f)};
    CoinPanel* const panel = MainSceneUI::Instance().Panels->TopPanel->CoinPanel.Get();
    sequence.InsertCallback(appear, [object = Ref<SceneObject>(object)] {
        if (object) object->SetActive(true);
    });
    sequence.Insert(appear, FadeTo(coin.CoinSprite, 1, 5 * Frame));
    sequence.Insert(appear,
                    MoveBy(object, scatter, 0.5f).SetEase(Ease::OutSine));  // the flight starts later and overrides it
    sequence.Insert(appear, ScaleTo(object, 0.9f, 0.5f).SetEase(Ease::OutSine));
    sequence.Insert(CoinFlightStart,
                    MoveWorldTo(object, panel->GetRestPosition(CoinPanel::IconPlace), arrival - CoinFlightStart)
                        .SetEase(Ease::InSine));
    sequence.InsertCallback(arrival, [panel = Ref<CoinPanel>(panel), coin = Ref<HomeCoinCollectAnimation>(&coin),
                                      share = CoinRewardAnimationUtil::ShareOfCoin(k, CoinAssetCount, coinAmount)] {
        if (panel) panel->PlayHitAnimation(share);
        if (coin) coin->DestroyAnimation();
    });
}

Routine StarAndCoinWinAnimation::PlayCoinCollectAnimation(int coinAmount) {
    co_await Seconds(0.3f);
    CoinAmountText->SetText("+" + std::to_string(coinAmount));
    _coinCollectSequence.Kill();
    _coinCollectSequence = Sequence(this);
    _coinCollectSequence.InsertCallback(0.25f,
                                        [] { AudioService::Instance().Play(AudioTag::Main_Reward_Coins_Short); });
    _coinCollectSequence.Insert(0.25f, FadeTo(CoinAmountText, 1, 1.0f / 6));
    _coinCollectSequence.Insert(0.75f, MoveBy(CoinAmountText->Object(), {0, 3}, 1.2f));
    _coinCollectSequence.Insert(1.25f, FadeTo(CoinAmountText, 0, 1.0f / 3));
    SceneObject* const coins = ScopeManager::MainSceneScope()->CreateSceneObject("CoinAnimationParent");
    for (int k = 0; k < CoinAssetCount; ++k) InsertCoin(_coinCollectSequence, k, coins, coinAmount);
    _coinCollectSequence.OnComplete([this] { ::Destroy(Object()); });
    co_await Seconds(PlayingTime);
}
