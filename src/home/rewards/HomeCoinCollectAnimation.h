#pragma once

#include "engine/core/SceneObject.h"

class Animator;
class ParticleSystem;
class SpriteRenderer;

/// A spinning coin on its way to the coin counter. Its owner moves it.
class HomeCoinCollectAnimation final : public Component {
public:
    static void Describe(Description<HomeCoinCollectAnimation>& d);

    Ref<::Animator> Animator;
    Ref<SpriteRenderer> CoinSprite;
    Ref<ParticleSystem> TrailParticle, SparkParticle;

    void SetSortingLayer(int layerId);
    void SetSortingOffset(int sortingOffset);
    /// Advances the spin, so that the coins don't all show the same side.
    void UpdateAnimationState(float state);
    /// Ends the coin; its trail fades out by itself.
    void DestroyAnimation();
};
