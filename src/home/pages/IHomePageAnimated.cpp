/*
 * Computes where a part rests and where it lies just outside the screen, and either puts it there
 * at once or returns a tween that slides it. Both forms of Hide share GetHidePosition, and the
 * timed forms go through SlideTo, which a part may override.
 */
#include "home/pages/IHomePageAnimated.h"

#include "app/camera/CameraService.h"
#include "app/log/LogManager.h"
#include "engine/core/SceneObject.h"

static constexpr float HideMargin = 0.42f;

void IHomePageAnimated::Show() const { GetTransform()->SetPosition(GetTargetPosition()); }
Tween IHomePageAnimated::Show(float duration) const { return SlideTo(GetTargetPosition(), duration); }
void IHomePageAnimated::Hide(Direction direction) const { GetTransform()->SetPosition(GetHidePosition(direction)); }
Tween IHomePageAnimated::Hide(Direction direction, float duration) const {
    return SlideTo(GetHidePosition(direction), duration);
}

Tween IHomePageAnimated::SlideTo(Vec3 position, float duration) const {
    return MoveWorldTo(GetTransform(), position, duration);
}

bool IHomePageAnimated::IsAtRest() const {
    constexpr float tolerance = 0.01f;
    // Depth is left out of the comparison, so only a shift within the screen plane counts.
    return (GetTransform()->Position() - GetTargetPosition()).XY().Length() < tolerance;
}

Vec3 IHomePageAnimated::GetHidePosition(Direction direction) const {
    Vec3 position = GetTargetPosition();
    const Vec2 box = GetBoundingBox();
    const CameraService& camera = CameraService::Instance();
    // Half the screen, the margin and half the box together clear the edge: a screen 10 wide and a
    // box 2 wide give 5 + 0.42 + 1 = 6.42.
    const float x = camera.ScreenWidth / 2 + HideMargin + box.x / 2,
                y = camera.ScreenHeight / 2 + HideMargin + box.y / 2;
    switch (direction) {
        case Direction::Up: position.y = y; break;
        case Direction::Down: position.y = -y; break;
        case Direction::Right: position.x = x; break;
        case Direction::Left: position.x = -x; break;
        default: LogManager::LogError(LogTag::Debug, "Unexpected direction!");
    }
    return position;
}
