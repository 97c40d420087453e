#pragma once

#include "app/ui/Sorting.h"
#include "engine/core/SceneObject.h"

class CoinRotateAndCollectAnimation;
class SpriteRenderer;
class Text;

/// The chamber below the board, with the gold of the step unless an earlier run has taken it.
class LabyrinthRewardContainer final : public Component {
public:
    static void Describe(Description<LabyrinthRewardContainer>& d);

    Ref<Text> AmountText;
    Ref<SceneObject> RewardDataContainer;
    Ref<SpriteRenderer> RewardSprite;

    void Initialize();
    /// Flies to the top panel as much gold as its counter is behind.
    void OnMoleReached();
    void SetSortingForTutorial(bool enable);

private:
    void OnCoinArrived(int increase);

    std::vector<Ref<CoinRotateAndCollectAnimation>> _coins;
    int _flyingCoins = 0;
    Sorting _cachedRewardSpriteSorting, _cachedAmountTextSorting;
};
