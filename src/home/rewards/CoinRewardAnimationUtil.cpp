#include "home/rewards/CoinRewardAnimationUtil.h"

#include "app/resources/ResourcesService.h"
#include "device/AudioService.h"
#include "engine/util/Random.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/HomeCoinCollectAnimation.h"

static constexpr float Frame = 1.0f / 60;

int CoinRewardAnimationUtil::ShareOfCoin(int k, int coinAssetCount, int claimCoinAmount) {
    const int share = claimCoinAmount / coinAssetCount;
    return k + 1 < coinAssetCount ? share : claimCoinAmount - share * (coinAssetCount - 1);
}

void CoinRewardAnimationUtil::AppendDefaultCoinAnimation(Sequence& sequence, const Options& options) {
    const float start = options.scaleTransform ? 28 * Frame : 0;
    if (options.scaleTransform) {
        sequence.Append(ScaleTo(options.scaleTransform, 1.1f, 0.2f).SetEase(Ease::OutSine));
        sequence.Append(ScaleTo(options.scaleTransform, 0, 1.0f / 3).SetEase(Ease::OutSine));
    }
    const auto begin = [hidden = Ref<SceneObject>(options.gameObject)] {
        if (hidden) hidden->SetActive(false);
        AudioService::Instance().Play(AudioTag::Main_Reward_Coins);
    };
    if (options.scaleTransform)
        sequence.InsertCallback(start, begin);
    else
        begin();

    CoinPanel* const panel = MainSceneUI::Instance().Panels->TopPanel->CoinPanel.Get();
    const auto coinTemplate =
        ResourcesService::Instance().GetTemplate<HomeCoinCollectAnimation>("UI/DidaRuvu/Reward/CoinSpriteRotate");
    for (int i = 0; i < options.coinAssetCount; ++i) {
        HomeCoinCollectAnimation* const coin = Instantiate(coinTemplate, options.rotateCoinParentTransform);
        if (!coin) return panel->PlayHitAnimation(options.claimCoinAmount);
        SceneObject* const object = coin->Object();
        object->SetPosition(options.rotateCoinPosition +
                            Vec3(Random::Number(-0.3f, 0.3f), Random::Number(-0.3f, 0.3f), 0));
        object->SetLocalScale(0.7f * options.coinScaleMultiplier);
        if (options.sortingLayerId) coin->SetSortingLayer(*options.sortingLayerId);
        coin->SetSortingOffset(options.sortingOffset);
        object->SetActive(false);

        const float appear = start + float(5 * i) * Frame, arrival = start + float(86 + 3 * i) * Frame,
                    flight = start + 60 * Frame;
        const Vec2 scatter{Random::Number(-1.5f, 0.5f), Random::Number(-1.8f, 0.8f)};
        sequence.InsertCallback(appear, [object = Ref<SceneObject>(object)] {
            if (object) object->SetActive(true);
        });
        sequence.Insert(appear,
                        MoveBy(object, scatter, 1).SetEase(Ease::OutSine));  // the flight starts later and overrides it
        sequence.Insert(appear, ScaleTo(object, options.coinScaleMultiplier, 1).SetEase(Ease::OutSine));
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
