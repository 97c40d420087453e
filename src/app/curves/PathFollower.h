#pragma once

#include <memory>
#include <vector>

#include "app/curves/DistancePeriods.h"
#include "engine/util/Math.h"

/// A point that travels along way points. Whoever owns one steps it and puts the flying object where it is.
class PathFollower {
public:
    /// Needs at least two way points.
    explicit PathFollower(std::vector<Vec3> wayPoints);
    virtual ~PathFollower() = default;

    virtual Vec3 CurrentPosition() const { return _currentPosition; }
    virtual void SetCurrentPosition(Vec3 position) { _currentPosition = position; }

    std::vector<Vec3> WayPoints;
    int NextIndex = 1;  // the way point ahead
    float TotalMovedDistance = 0;
    Vec3 LastMoveVector;  // of the last step; at the start from the first way point to the second
    std::vector<std::shared_ptr<AbstractDistancePeriod>>
        SpeedDistancePeriods;    // where periods overlap, the last one wins
    float Speed = 0;             // units a second
    float OverFlowDistance = 0;  // how far the last step went past the end

    /// The length of the whole path.
    float Length() const;

    /// Advances by one frame of game time. Returns true at the end of the path; don't call it again after that.
    bool Update();
    virtual bool Update(float deltaTime);

private:
    Vec3 _currentPosition;
};
