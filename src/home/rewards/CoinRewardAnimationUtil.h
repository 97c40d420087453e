#pragma once

#include <optional>

#include "engine/animation/Tween.h"

/// Coins that burst from a point, scatter and fly to the coin counter, each adding its share. The counter must already
/// have been told to delay the whole amount.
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
        bool brief = false;   // a tighter and quicker burst, for coins that leave together with other rewards
        bool fadeIn = false;  // each coin fades in where it appears
        float delay = 0;      // before the coins start; ignored with `scaleTransform`, which has a time of its own
    };
    static void AppendDefaultCoinAnimation(Sequence& sequence, const Options& options);

    /// Returns the amount that coin `k` of `coinAssetCount` carries; the last one also gets the remainder.
    static int ShareOfCoin(int k, int coinAssetCount, int claimCoinAmount);
};
