#pragma once

#include <optional>

#include "engine/animation/Tween.h"

/// Coins that burst from a point, scatter and fly to the coin counter, which gets its share with each of them. The
/// counter was told before to hold the whole amount back.
class CoinRewardAnimationUtil {
public:
    struct Options {
        SceneObject* scaleTransform = nullptr;  // pops and shrinks away first
        SceneObject* gameObject = nullptr;      // hidden when the coins start
        SceneObject* rotateCoinParentTransform = nullptr;
        Vec3 rotateCoinPosition;
        std::optional<int> sortingLayerId;
        int claimCoinAmount = 0;
        int coinAssetCount = 10;
        float coinScaleMultiplier = 1;
        int sortingOffset = 0;
    };
    static void AppendDefaultCoinAnimation(Sequence& sequence, const Options& options);

    /// What the k-th of `coinAssetCount` coins brings; the last one also the rest.
    static int ShareOfCoin(int k, int coinAssetCount, int claimCoinAmount);
};
