#pragma once

#include "items/collect/SequenceBasedCollectAnimation.h"

class ItemBase;

/// How the cubes of one group leave: side by side, the column nearest to the target first. Made before they are taken
/// off the board and shared by all of them.
class CubeCollectAnimationSettings {
public:
    explicit CubeCollectAnimationSettings(const std::vector<ItemBase*>& group);

    // In cells.
    int MaxX = -20, MaxY = -20, MinX = 20, MinY = 20;

    bool IsStartFromLeft(Vec3 targetPosition) const;
    /// Returns the number of columns between a cube and the side that leaves first.
    float ColumnsBefore(Vec3 localPosition, Vec3 targetPosition) const;
    float RowsBelow(Vec3 localPosition) const { return localPosition.y - float(MinY); }

private:
    Vec2 _mostLeft, _mostRight;  // in the world
};

/// Dips below its group, then swings up to the goal.
class CubeCollectAnimation final : public SequenceBasedCollectAnimation {
public:
    static constexpr float SpeedEffect = 0.045f;             // seconds per unit of the curve
    static constexpr float CollectDelayMultiplier = 0.035f;  // seconds per column

    /// `startDelay` applies if the group creates a special item. `settings` may be null.
    CubeCollectAnimation(SceneObject* target, int sortingOrder, float startDelay, bool canCreateSpecialItem,
                         std::shared_ptr<CubeCollectAnimationSettings> settings)
        : SequenceBasedCollectAnimation(target, sortingOrder),
          _startDelay(startDelay),
          _canCreateSpecialItem(canCreateSpecialItem),
          _settings(std::move(settings)) {}

protected:
    void AppendAnimation(Vec3 endPosition) override;

private:
    const float _startDelay;
    const bool _canCreateSpecialItem;
    const std::shared_ptr<CubeCollectAnimationSettings> _settings;
};
