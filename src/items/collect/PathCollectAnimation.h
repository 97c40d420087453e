#pragma once

#include "app/curves/SteppedBezierCurve.h"
#include "app/scopes/Task.h"
#include "items/collect/BaseCollectAnimation.h"

/// A flight along a path whose speed depends on the distance travelled.
class PathCollectAnimation : public BaseCollectAnimation {
public:
    using BaseCollectAnimation::BaseCollectAnimation;
    void StopAnimation() override;

protected:
    struct Flight {
        SteppedBezierCurve path;
        float startDelay = 0;
        float endScale = 1, scaleDuration = 1;
    };
    virtual Flight PlanFlight(Vec3 endPosition) const = 0;
    void PlayCollectAnimation(Vec3 endPosition) final;

    static constexpr int StepCount = 20;  // segments per curve

private:
    Routine Fly(Flight flight);
    std::shared_ptr<Task> _task;
};
