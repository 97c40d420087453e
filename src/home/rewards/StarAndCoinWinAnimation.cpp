/*
 * Plays the flight of a star and of coins as two tween sequences that run side by side.
 * StartCollectAnimations starts both as tasks of the main scene's scope and waits until neither
 * runs, while StartCoinCollectAnimation hides the star and plays the coins alone. The coin
 * sequence outlasts the routine that starts it, and its completion destroys the object, so a
 * caller goes on before the object is gone.
 */
#include "home/rewards/StarAndCoinWinAnimation.h"

#include "app/scopes/ServiceScope.h"
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/panels/StarPanel.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/CoinRewardAnimationUtil.h"

REGISTER_COMPONENT(StarAndCoinWinAnimation);

static constexpr float Frame = 1.0f / 60;
static constexpr float StarBelowBarTop = 0.55f;
static constexpr float CoinsStart = 0.25f;
// The text has just faded out by then: 1.25 s + 1/3 s = 95 frames.
static constexpr float PlayingTime = 95 * Frame;

void StarAndCoinWinAnimation::Describe(Description<StarAndCoinWinAnimation>& d) {
    FIELDS(StarSprite, CoinsContainer, StarTrailParticle, CoinAmountText);
}

// The sequences move parts of this object and call back into it, so they must not run on after it.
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
    // Only x comes from the icon. The height hangs from the bar's top and follows its scale: at
    // scale 0.8 the star stops 0.44 below the top.
    const Vec3 target{topPanel.StarPanel->GetStarIconPosition().x,
                      topPanel.GetTopPosition() - StarBelowBarTop * topPanel.Object()->Scale().y, 0};
    SceneObject* const star = StarSprite->Object();

    // Ends a flight left from an earlier call, so that two never move the star at once.
    _starCollectSequence.Kill();
    _starCollectSequence = Sequence(this);
    _starCollectSequence.Insert(0, MoveWorldTo(star, target, 0.6f).SetEase(Ease::InSine));
    _starCollectSequence.Insert(0, RotateTo(star, -200, 0.6f));
    _starCollectSequence.Insert(0, ScaleTo(star, 0.25f, 0.6f));
    _starCollectSequence.InsertCallback(
        0.06f, [] { AudioService::Instance().Play(AudioTag::Main_LevelWin_Star_Raise_Shimmer); });
    // Ends with the flight, as 0.525 + 0.075 = 0.6, so the star is invisible when the panel plays
    // its hit.
    _starCollectSequence.Insert(0.525f, FadeTo(StarSprite, 0, 0.075f));
    _starCollectSequence.InsertCallback(0.6f, [] { AudioService::Instance().Play(AudioTag::Main_LevelWin_Star_Hit); });
    co_await _starCollectSequence;
    StarTrailParticle->Stop();
    topPanel.StarPanel->PlayHitAnimation();
}

Routine StarAndCoinWinAnimation::PlayCoinCollectAnimation(int coinAmount) {
    co_await Seconds(0.3f);
    CoinAmountText->SetText("+" + std::to_string(coinAmount));
    _coinCollectSequence.Kill();
    _coinCollectSequence = Sequence(this);
    _coinCollectSequence.Insert(CoinsStart, FadeTo(CoinAmountText, 1, 1.0f / 6));
    // Lasts until 1.95 s, which keeps the sequence alive after the text has faded.
    _coinCollectSequence.Insert(0.75f, MoveBy(CoinAmountText->Object(), {0, 3}, 1.2f));
    _coinCollectSequence.Insert(1.25f, FadeTo(CoinAmountText, 0, 1.0f / 3));
    CoinRewardAnimationUtil::AppendDefaultCoinAnimation(
        _coinCollectSequence,
        {.rotateCoinParentTransform = ScopeManager::MainSceneScope()->CreateSceneObject("CoinAnimationParent"),
         .rotateCoinPosition = CoinsContainer->Position(),
         .claimCoinAmount = coinAmount,
         .coinAssetCount = CoinAssetCount,
         .brief = true,
         .fadeIn = true,
         .delay = CoinsStart});
    _coinCollectSequence.OnComplete([this] { ::Destroy(Object()); });
    // Waits a fixed time and not for the sequence, whose completion destroys this object.
    co_await Seconds(PlayingTime);
}
