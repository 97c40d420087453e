#include "items/obstacles/covers/IceSpreadAnimation.h"

#include "engine/animation/Tween.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(IceSpreadAnimation);

void IceSpreadAnimation::Describe(Description<IceSpreadAnimation>& d) {
    FIELDS(_iceCubeRenderer, _dissolveMaps, _smoke, _snow);
}

void IceSpreadAnimation::SetSorting(Sorting sorting) { sorting.ApplyTo(*_iceCubeRenderer); }

static size_t DirectionIndex(Direction direction) {
    switch (direction) {
        case Direction::Left: return 1;
        case Direction::Up: return 2;
        case Direction::Down: return 3;
        default: return 0;
    }
}

void IceSpreadAnimation::StartAnimation(Direction direction, std::function<void()> onComplete) {
    Material& material = _iceCubeRenderer->OwnMaterial();
    material.SetTexture("_DissolveTex", _dissolveMaps[DirectionIndex(direction)]);
    material.SetColor("_Color", Color::White());
    MaterialTo(_iceCubeRenderer.Get(), "_Color", Color{1, 1, 1, 0}, FreezeDuration)
        .OnComplete([this, onComplete = std::move(onComplete)] {
            onComplete();
            Destroy(Object());
        });
    PlayParticles(direction);
}

void IceSpreadAnimation::PlayParticles(Direction direction) {
    // The smoke starts at the edge that the ice comes from.
    _smoke->Object()->SetLocalPosition(DirectionExtensions::Vector2(direction) * Vec2(-0.25f, -0.31f));
    _smoke->Object()->SetLocalRotation(float(DirectionExtensions::Angle(direction) - 90));
    _smoke->Play();
    _snow->Play();
}
