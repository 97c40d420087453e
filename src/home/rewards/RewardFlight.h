#pragma once

#include "app/ui/Sorting.h"
#include "engine/animation/Tween.h"

/// The flights from a reward view to the life counter and to the play button: a short recoil, then an accelerating
/// dash. Coins have `CoinRewardAnimationUtil`. Scales are local scales of the flying object.
class RewardFlight {
public:
    static constexpr float Duration = 29 / 60.0f;

    static Sequence ToLifePanel(Component& owner, float recoilScale, float endScale);
    /// Flies `object`, which may be a part of the owner.
    static Sequence ToPlayButton(Component& owner, SceneObject& object, float recoilScale, float endScale);
    /// The slower flight of a reward that is shown alone.
    static Sequence SlowlyToPlayButton(Component& owner);

    /// Releases what `RewardGiver` held back for these lives. `amount` counts minutes if they are unlimited.
    static void LandOnLifePanel(int amount, bool isUnlimited);
    static void LandOnPlayButton();
};

/// Moves every renderer below `root`, inactive ones included, to the sorting's layer and adds its order.
void ApplySortingOffset(SceneObject& root, Sorting sorting);
