#pragma once

#include "app/pool/Pooling.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"

/// A pooled trail behind something that flies.
class TrailController : public Component, public IPoolable {
public:
    static void Describe(Description<TrailController>&) {}

    virtual void Play();
    /// Stops and clears the trail.
    virtual void Stop();
    /// Does nothing if the trail has been recycled or destroyed by then.
    void WaitAndRecycle(float seconds);

    SceneObject* PooledObject() const override { return Object(); }
    void OnRecycle() override { Stop(); }
    void OnCreate() override { _trailRenderer = GetComponent<TrailRenderer>(); }

private:
    Ref<TrailRenderer> _trailRenderer;
};

/// With sparks or smoke along the trail.
class ParticleTrailController final : public TrailController {
public:
    static void Describe(Description<ParticleTrailController>& d);
    void Play() override;
    void Stop() override;

private:
    std::vector<Ref<ParticleSystem>> _particles;
};
