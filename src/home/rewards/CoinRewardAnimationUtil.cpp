/*
 * Builds the whole coin burst into the caller's sequence in one pass: an optional pop of the
 * source, then for each coin its appearance, scatter, flight and landing. Positions, targets and
 * shares are fixed while building; the callbacks only show, credit and remove coins. They hold
 * references that they check first, because the home scene may be gone by the time they run.
 */
#include "home/rewards/CoinRewardAnimationUtil.h"

#include "app/resources/ResourcesService.h"
#include "device/AudioService.h"
#include "engine/util/Random.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/HomeCoinCollectAnimation.h"

namespace {
constexpr float Frame = 1.0f / 60;

// The timing and spread of one kind of burst. `scatter` bounds the random offset that each coin
// moves by, and `scatteredScale` is reached when the scatter ends, before the caller's multiplier.
struct Burst {
    float start;  // after the source has begun to shrink
    float scatterDuration, scatteredScale;
    Rect scatter;
    AudioTag sound;
};
constexpr Burst FullBurst{28 * Frame, 1, 1, {{-1.5f, -1.8f}, {0.5f, 0.8f}}, AudioTag::Main_Reward_Coins};
constexpr Burst BriefBurst{15 * Frame, 0.5f, 0.9f, {{-1.3f, -1.4f}, {0.4f, 0.6f}}, AudioTag::Main_Reward_Coins_Short};
}  // namespace

int CoinRewardAnimationUtil::ShareOfCoin(int k, int coinAssetCount, int claimCoinAmount) {
    // With 25 coins on 10 sprites, nine carry 2 and the last 25 - 18 = 7. With 7 coins the
    // division gives 0 and the last carries all 7. The shares thus add up to the claimed amount.
    const int share = claimCoinAmount / coinAssetCount;
    return k + 1 < coinAssetCount ? share : claimCoinAmount - share * (coinAssetCount - 1);
}

void CoinRewardAnimationUtil::AppendDefaultCoinAnimation(Sequence& sequence, const Options& options) {
    const Burst& burst = options.brief ? BriefBurst : FullBurst;
    // Insert times count from the start of the sequence while `Append` adds to its end, so the pop
    // and the coins match only in a sequence that is passed in empty. A full burst starts at 28/60
    // = 0.47 s, shortly before the shrinking ends at 0.53 s.
    const float start = options.scaleTransform ? burst.start : options.delay;
    if (options.scaleTransform) {
        // A brief burst pops relative to the source's current size; a full one takes that size to
        // be 1.
        const float restScale = options.brief ? options.scaleTransform->LocalScale().x : 1;
        sequence.Append(ScaleTo(options.scaleTransform, 1.1f * restScale, 0.2f).SetEase(Ease::OutSine));
        sequence.Append(ScaleTo(options.scaleTransform, 0, 1.0f / 3).SetEase(Ease::OutSine));
    }
    const auto begin = [hidden = Ref<SceneObject>(options.gameObject), sound = burst.sound] {
        if (hidden) hidden->SetActive(false);
        AudioService::Instance().Play(sound);
    };
    // Without a delay the source is hidden and the sound played right now, while the sequence is
    // still being built.
    if (start > 0)
        sequence.InsertCallback(start, begin);
    else
        begin();

    CoinPanel* const panel = MainSceneUI::Instance().Panels->TopPanel->CoinPanel.Get();
    const auto coinTemplate =
        ResourcesService::Instance().GetTemplate<HomeCoinCollectAnimation>("UI/DidaRuvu/Reward/CoinSpriteRotate");
    for (int i = 0; i < options.coinAssetCount; ++i) {
        HomeCoinCollectAnimation* const coin = Instantiate(coinTemplate, options.rotateCoinParentTransform);
        // With no sprite to carry it, the whole amount is credited at once rather than staying
        // held back.
        if (!coin) return panel->PlayHitAnimation(options.claimCoinAmount);
        SceneObject* const object = coin->Object();
        object->SetPosition(options.rotateCoinPosition +
                            Vec3(Random::Number(-0.3f, 0.3f), Random::Number(-0.3f, 0.3f), 0));
        object->SetLocalScale(0.7f * options.coinScaleMultiplier);
        if (options.sortingLayerId) coin->SetSortingLayer(*options.sortingLayerId);
        coin->SetSortingOffset(options.sortingOffset);
        object->SetActive(false);

        // Coins appear 5 frames apart and land 3 apart, but their flights share one start. In a
        // full burst that begins at frame 28, flights start at 88; coin 0 lands at 114 and coin 9,
        // shown at 73, at 141.
        const float appear = start + float(5 * i) * Frame, flight = start + burst.scatterDuration,
                    arrival = flight + float(26 + 3 * i) * Frame;
        const Vec2 scatter{Random::Number(burst.scatter.min.x, burst.scatter.max.x),
                           Random::Number(burst.scatter.min.y, burst.scatter.max.y)};
        sequence.InsertCallback(appear, [object = Ref<SceneObject>(object)] {
            if (object) object->SetActive(true);
        });
        if (options.fadeIn) {
            // Made transparent ahead of time, or the coin would flash at full strength before its
            // fade begins.
            coin->CoinSprite->SetColor({1, 1, 1, 0});
            sequence.Insert(appear, FadeTo(coin->CoinSprite, 1, 5 * Frame));
        }
        // The flight starts later and overrides this move.
        sequence.Insert(appear, MoveBy(object, scatter, burst.scatterDuration).SetEase(Ease::OutSine));
        sequence.Insert(appear,
                        ScaleTo(object, burst.scatteredScale * options.coinScaleMultiplier, burst.scatterDuration)
                            .SetEase(Ease::OutSine));
        sequence.Insert(
            flight,
            MoveWorldTo(object, panel->GetRestPosition(CoinPanel::IconPlace), arrival - flight).SetEase(Ease::InSine));
        sequence.InsertCallback(arrival, [panel = Ref<CoinPanel>(panel), coin = Ref<HomeCoinCollectAnimation>(coin),
                                          share = ShareOfCoin(i, options.coinAssetCount, options.claimCoinAmount)] {
            if (panel) panel->PlayHitAnimation(share);
            if (coin) coin->DestroyAnimation();
        });
    }
}
