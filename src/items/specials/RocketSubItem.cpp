/*
 * Sets up one flying part of a rocket, with its sprite pushed 0.15 units along the direction of
 * flight and its trail turned to match. Initialize comes before StartTrail, which relies on that
 * placement.
 */
#include "items/specials/RocketSubItem.h"

REGISTER_COMPONENT(RocketSubItem);

static constexpr float RocketInitialOffset = 0.15f;
static constexpr float TrailHorizontalOffset = 0.03f;

void RocketSubItem::Describe(Description<RocketSubItem>& d) { FIELDS(_spriteRenderer, _rocketTrail, _flameTrail); }

void RocketSubItem::Initialize(Vec3 startPosition, Direction direction, const Asset<Sprite>& sprite) {
    Object()->SetLocalPosition(startPosition);
    _spriteRenderer->SetSprite(sprite);
    _spriteRenderer->Object()->SetLocalPosition(DirectionExtensions::Vector2(direction) * RocketInitialOffset);
    UpdateRocketTrail(direction);
}

void RocketSubItem::UpdateRocketTrail(Direction direction) {
    SceneObject* const trail = _rocketTrail->Object();
    trail->SetLocalRotation(float(DirectionExtensions::Angle(direction)));
    trail->SetLocalPosition(Vec2(0, DirectionExtensions::IsHorizontal(direction) ? TrailHorizontalOffset : 0));
}

void RocketSubItem::StartTrail() {
    _rocketTrail->Play();
    // Cleared before emitting, so that no streak is left over from where the object was last used.
    _flameTrail->Clear();
    _flameTrail->SetEmitting(true);
}

void RocketSubItem::StopTrail() {
    _rocketTrail->Stop();
    _flameTrail->SetEmitting(false);
}

void RocketSubItem::OnRecycle() {
    // StopTrail leaves the flame already drawn to fade, but a recycled object must come back with
    // nothing showing.
    _rocketTrail->Stop(StopMode::StopAndClear);
    _flameTrail->SetEmitting(false);
    _flameTrail->Clear();
}
