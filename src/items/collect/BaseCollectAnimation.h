#pragma once

#include <functional>
#include <memory>

#include "app/util/LockCounter.h"
#include "engine/core/Ref.h"
#include "engine/util/Math.h"

class SceneObject;

/// The flight of one collected item to its counter. While running it holds the board's logic lock and is kept alive by
/// the level's list of collect animations. Exactly one of its callbacks runs. Create it with `std::make_shared`.
class BaseCollectAnimation : public std::enable_shared_from_this<BaseCollectAnimation> {
public:
    BaseCollectAnimation(SceneObject* target, int sortingOrder) : SortingOrder(sortingOrder), Target(target) {}
    virtual ~BaseCollectAnimation() = default;

    const int SortingOrder;
    const Ref<SceneObject> Target;

    /// For a goal that the level does not have (see `LevelGoalService::InvalidGoalTargetPosition`) `onStop` runs at
    /// once.
    void TryPlayCollectAnimation(Vec3 endPosition, std::function<void()> onComplete, std::function<void()> onStop);
    /// Stops the flight where it is, at the end of an attempt. The locks are destroyed with the attempt.
    virtual void StopAnimation();

protected:
    virtual void PlayCollectAnimation(Vec3 endPosition);
    virtual void OnComplete();

private:
    std::function<void()> _onComplete, _onStop;
    LockHold _logicHold;
};
