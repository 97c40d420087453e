#pragma once

#include "app/pool/Pooling.h"
#include "app/util/Direction.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"

/// The body of a rocket half in flight.
class RocketSubItem final : public Component, public IPoolable {
public:
    static void Describe(Description<RocketSubItem>& d);

    void Initialize(Vec3 startPosition, Direction direction, const Asset<Sprite>& sprite);
    void StartTrail();
    /// Live particles are left to finish.
    void StopTrail();
    void Remove() { PoolingExtensions::Recycle(*this); }

    SceneObject* PooledObject() const override { return Object(); }
    void OnRecycle() override;

private:
    void UpdateRocketTrail(Direction direction);

    Ref<SpriteRenderer> _spriteRenderer;
    Ref<ParticleSystem> _rocketTrail;
    Ref<TrailRenderer> _flameTrail;
};
