#include "app/curves/PathFollower.h"

#include "engine/core/Time.h"

PathFollower::PathFollower(std::vector<Vec3> wayPoints)
    : WayPoints(std::move(wayPoints)), LastMoveVector(WayPoints[1] - WayPoints[0]), _currentPosition(WayPoints[0]) {}

float PathFollower::Length() const {
    float length = 0;
    for (size_t i = 1; i < WayPoints.size(); ++i) length += Distance(WayPoints[i - 1], WayPoints[i]);
    return length;
}

bool PathFollower::Update() { return Update(Time::Delta()); }

bool PathFollower::Update(float deltaTime) {
    for (const auto& period : SpeedDistancePeriods)
        if (period->StartDistance <= TotalMovedDistance && TotalMovedDistance <= period->EndDistance)
            period->Calculate(*this, deltaTime);

    float step = Speed * deltaTime;
    TotalMovedDistance += step;
    float ahead = Distance(CurrentPosition(), WayPoints[size_t(NextIndex)]);
    while (step > ahead) {
        SetCurrentPosition(WayPoints[size_t(NextIndex++)]);
        step -= ahead;
        if (NextIndex == int(WayPoints.size())) {
            OverFlowDistance = step;
            TotalMovedDistance -= step;
            return true;
        }
        ahead = Distance(CurrentPosition(), WayPoints[size_t(NextIndex)]);
    }
    LastMoveVector = ahead > 0.00001f ? (WayPoints[size_t(NextIndex)] - CurrentPosition()) * (step / ahead) : Vec3();
    SetCurrentPosition(CurrentPosition() + LastMoveVector);
    return false;
}
