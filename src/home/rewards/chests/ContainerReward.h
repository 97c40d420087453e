#pragma once

#include "engine/animation/Tween.h"
#include "engine/render/PagePreload.h"
#include "home/rewards/views/TappableReward.h"

/// Base of chests and gift boxes: opens on the host's tap, throws its contents to places around the middle of the
/// screen, and later sends them to their panels one after another.
class ContainerReward : public TappableReward {
public:
    static void Describe(Description<ContainerReward>& d);

    /// One pair for each item that fits in; each scale container is a child of its container.
    std::vector<Ref<SceneObject>> RewardContainers, RewardScaleContainers;
    /// Tells the player to tap again once the contents are out.
    Ref<SceneObject> TapHint;

    /// Throws if the reward has more contents than the template has places.
    void Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) override;

protected:
    /// The seconds from an item's throw until it rests in its place.
    static constexpr double ThrowDuration = 37 / 60.0;

    /// Returns the world position of item `index` out of `count`.
    virtual Vec2 GetSlotPosition(int index, int count) const = 0;
    /// Runs from the moment at which item `index` is thrown. By default it enables the tap after the last has landed.
    virtual Routine OnPlayClaimEnd(int index);

    Routine PlayIdleAnimation(double delay, StateId idleState);
    /// Plays `openState`, waits `delay` seconds and throws the contents.
    Routine Open(StateId openState, double delay);
    /// Shows the tap button, and enables it if `index` is the last item.
    void OfferTap(int index);
    /// Flies the contents in `order`, `pause` seconds apart, and tells the host when all have landed.
    Routine Collect(std::vector<int> order, double pause);

    int ContentCount() const { return int(RewardData->Rewards.size()); }
    /// Converts shares of the screen's width and height, measured from its middle, to a world position.
    static Vec2 OnScreen(Vec2 share);

    Vec2 _throwStart, _itemOffset;  // local positions of a container at the throw, and of the item in it
    float _itemScale = 1;

private:
    void ThrowItem(int index);

    std::vector<Ref<BaseChestReward>> _contents;
    PagePreload _contentPages;
    bool _isOpened = false;
};
