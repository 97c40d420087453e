#pragma once

#include <span>

#include "engine/assets/Template.h"
#include "episodes/tasks/StarActionData.h"
#include "home/pages/IHomePageAnimated.h"

class Text;

/// A gift on the progress panel's bar.
class EpisodeProgressReward final : public Component {
public:
    static void Describe(Description<EpisodeProgressReward>& d);

    void Initialize(int index, StarGiftType giftType, bool claimed);
    void SetClaimed() { Redraw(true); }

private:
    void Redraw(bool claimed);

    Ref<SpriteRenderer> _giftBoxSprite, _giftBoxClaimedSprite, _chestSprite;
    Ref<Text> _indexText;
    StarGiftType _giftType = StarGiftType::GiftBox;
};

/// The strip that takes the page bar's place while a task is bought: how far the episode is, and its gifts.
class EpisodeProgressPanel final : public Component, public IHomePageAnimated {
public:
    static constexpr float ProgressMaxBaseSize = 7.542f;
    static void Describe(Description<EpisodeProgressPanel>& d);

    /// Leaves it hidden below the screen.
    void Initialize();
    void ShowPanel(bool show) { Object()->SetActive(show); }
    void LoadProgressData();
    /// Grows the bar by one task. The tween ends early if the bar is stepped again.
    Tween PlayProgressIncreaseSequence();

    /// The end of the filled bar, in the world.
    Vec3 GetParticleTarget() const;
    /// The first gift that was not reached when the bar was loaded, in the world.
    Vec3 GetCurrentRewardPosition(bool updateAsClaimed);
    /// World y of the upper edge when shown.
    float GetSafePoint() const;

    /// The bar's width for each number of done tasks. It stops short of a gift until that gift is reached.
    static std::vector<float> GetBarWidths(std::span<const StarGiftData> gifts);
    static float GetRewardPosition(float ratio, StarGiftType giftType);

    Vec3 GetTargetPosition() const override;
    Vec2 GetBoundingBox() const override;
    SceneObject* GetTransform() const override { return Object(); }

private:
    Ref<SpriteRenderer> _background, _progressBarSprite;
    Ref<SceneObject> _rewardsContainer, _barContainer;
    Template<EpisodeProgressReward> _rewardPrefab;

    Tween _barSequence;
    size_t _currentActionCount = 0, _currentRewardIndex = 0;
    std::vector<Ref<EpisodeProgressReward>> _rewards;
    std::vector<float> _progressBarRatios;
};
