#pragma once

#include <memory>
#include <vector>

#include "app/curves/DistancePeriods.h"
#include "engine/util/Math.h"

/// A point that travels along way points. Whoever owns one steps it and puts the flying object where it is.
class PathFollower {
public:
    /// At least two.
    explicit PathFollower(std::vector<Vec3> wayPoints);
    virtual ~PathFollower() = default;

    virtual Vec3 CurrentPosition() const { return _currentPosition; }
    virtual void SetCurrentPosition(Vec3 position) { _currentPosition = position; }

    std::vector<Vec3> WayPoints;
    int NextIndex = 1;  // the way point ahead
    float TotalMovedDistance = 0;
    Vec3 LastMoveVector;  // of the last step; at the start from the first way point to the second
    std::vector<std::shared_ptr<AbstractDistancePeriod>>
        SpeedDistancePeriods;    // where they overlap the last one counts
    float Speed = 0;             // units a second
    float OverFlowDistance = 0;  // of the last step, beyond the end

    /// Of the whole path.
    float Length() const;

    /// By a frame of game time. True at the end of the path; it must not be called again then.
    bool Update();
    virtual bool Update(float deltaTime);

private:
    Vec3 _currentPosition;
};
