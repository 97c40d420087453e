/*
 * Converts between pixels and world units with one scale for both axes, from the camera's position
 * alone, so turning or scaling its object changes nothing. Cameras enter a list on creation and
 * leave it on destruction, so the one made before takes over.
 */
#include "engine/render/Camera.h"

REGISTER_COMPONENT(Camera);

static std::vector<Camera*> Cameras;  // the last one made is the main one

Rect Screen::SafeArea() {
    const Rect whole{{0, 0}, {float(_width), float(_height)}};
    return _safeArea.Width() > 0 && _safeArea.Height() > 0 ? _safeArea : whole;
}

void Camera::Describe(Description<Camera>& d) { FIELDS(_orthographicSize, _background); }

Camera* Camera::Main() { return Cameras.empty() ? nullptr : Cameras.back(); }
void Camera::OnCreate() { Cameras.push_back(this); }
void Camera::OnDestroy() { std::erase(Cameras, this); }

Vec2 Camera::ScreenToWorld(Vec2 pixels) const {
    const Vec2 fromCenter = pixels - Vec2(float(Screen::Width()), float(Screen::Height())) * 0.5f;
    // With size 5 and height 1920, the top edge is 960 pixels from the center: 960 * 10 / 1920 = 5
    // units.
    return Object()->Position().XY() + fromCenter * (2 * _orthographicSize / float(Screen::Height()));
}

Vec2 Camera::WorldToScreen(Vec2 world) const {
    const Vec2 fromCenter = (world - Object()->Position().XY()) * (float(Screen::Height()) / (2 * _orthographicSize));
    return fromCenter + Vec2(float(Screen::Width()), float(Screen::Height())) * 0.5f;
}

Rect Camera::VisibleArea() const {
    const Vec2 center = Object()->Position().XY(), half(_orthographicSize * Aspect(), _orthographicSize);
    return {center - half, center + half};
}
