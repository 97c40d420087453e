#pragma once

#include "engine/render/SpriteRenderer.h"
#include "items/planes/PlaneAbstractAirplaneSubItem.h"

/// One of three airplanes that fly in a circle. The manager of the formation flies it and holds the locks.
class PlaneDoubleAirplaneSubItem final : public PlaneAbstractAirplaneSubItem {
public:
    static constexpr float ExtraPlaneWait = 0.23f;

    static void Describe(Description<PlaneDoubleAirplaneSubItem>& d);

    using PlaneAbstractAirplaneSubItem::Initialize;
    /// It starts after those with a smaller index and is drawn below them.
    void Initialize(const PathFollower& path, Vec3 loopCenterPoint, int planeIndex);
    bool UpdatePosition() override;
    void OnRecycle() override;

    bool LaunchStateFinished() const { return _launchStateFinished; }
    void LoopStarted();
    /// The position is relative to the centre of the circle.
    void SetLoopPosition(Vec3 loopPosition);
    Vec3 LoopPosition() const { return Object()->LocalPosition() - _loopCenterPosition; }
    /// Returns the seconds of its last frame that were left after the climb ended.
    float OverflowTime() const { return _bezierCurve->OverFlowDistance / _bezierCurve->Speed; }

private:
    void RaiseSortingOrder(int difference);

    std::vector<Ref<SpriteRenderer>> _spriteRenderers;
    bool _launchStateFinished = false;
    int _launchAnimationPlayedCount = 0;
    double _nextLaunchTime = 0;
    int _planeIndex = 0;
    int _raisedOrder = 0;
    Vec3 _loopCenterPosition;
};
