#pragma once

#include "items/collect/PathCollectAnimation.h"

class CubeCollectAnimationSettings;

/// A cube drops out of its group and flies into a glove or wall.
class CollectorCollectAnimation final : public PathCollectAnimation {
public:
    /// `startDelay` applies if the group creates a special item. `settings` may be null.
    CollectorCollectAnimation(SceneObject* target, int sortingOrder, float startDelay, bool canCreateSpecialItem,
                              std::shared_ptr<CubeCollectAnimationSettings> settings)
        : PathCollectAnimation(target, sortingOrder),
          _startDelay(startDelay),
          _canCreateSpecialItem(canCreateSpecialItem),
          _settings(std::move(settings)) {}

protected:
    Flight PlanFlight(Vec3 endPosition) const override;

private:
    const float _startDelay;
    const bool _canCreateSpecialItem;
    const std::shared_ptr<CubeCollectAnimationSettings> _settings;
};
