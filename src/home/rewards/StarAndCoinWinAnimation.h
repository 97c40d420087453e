#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ParticleSystem;
class SpriteRenderer;
class Text;

/// Flies a won level's star, if any, and coins into the top bar. The counters must already have been told to delay
/// them. Destroys itself when done.
class StarAndCoinWinAnimation final : public Component {
public:
    static constexpr int CoinAssetCount = 7;
    static void Describe(Description<StarAndCoinWinAnimation>& d);

    Ref<SpriteRenderer> StarSprite;
    Ref<SceneObject> CoinsContainer;
    Ref<ParticleSystem> StarTrailParticle;
    Ref<Text> CoinAmountText;

    Routine StartCollectAnimations(int coinAmount);
    Routine StartCoinCollectAnimation(int coinAmount);
    void OnDestroy() override;

private:
    Routine PlayStarCollectAnimation();
    Routine PlayCoinCollectAnimation(int coinAmount);

    Sequence _starCollectSequence, _coinCollectSequence;
};
