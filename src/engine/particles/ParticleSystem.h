#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/Event.h"
#include "engine/render/Sorting.h"
#include "engine/render/Sprite.h"

enum class StopMode : uint8_t { StopEmitting, StopAndClear };
enum class SimulationSpace : uint8_t { Local, World, Custom };
DESCRIBE_ENUM(SimulationSpace, Local, World, Custom);
enum class EmitterShape : uint8_t { Point, Circle, Edge, Box, Cone };
DESCRIBE_ENUM(EmitterShape, Point, Circle, Edge, Box, Cone);

/// From `min` to `max`, drawn for each particle. In JSON a number, or [min, max].
struct FloatRange {
    float min = 0, max = 0;
    FloatRange() = default;
    FloatRange(float both) : min(both), max(both) {}
    FloatRange(float min, float max) : min(min), max(max) {}
};
template <> struct detail::Ops<FloatRange> : Fixed<Vec2Ops> {};

struct ParticleBurst {
    float time = 0;
    int count = 10, countMax = 0;  // countMax above count: drawn between
    int cycles = 1;                // how often, `interval` seconds apart
    float interval = 0.1f;
    static void Describe(Description<ParticleBurst>& d);
};

/// Small pictures that fly and fade. Everything authored is a described field; size follows the object's scale.
class ParticleSystem : public RendererBase {
public:
    static void Describe(Description<ParticleSystem>& d);
    ParticleSystem();
    ~ParticleSystem() override;

    /// Does nothing while it is emitting.
    void Play(bool withChildren = true);
    void Stop(StopMode mode = StopMode::StopEmitting, bool withChildren = true);
    bool IsPlaying() const;  // emitting, or particles alive
    /// When the last particle is gone, those of the systems below included; pools recycle here. Raised in the particle
    /// phase, never inside `Stop`, and not for a system that was deactivated.
    Event<> OnStopped;

    void SetEmission(float perSecond) { _rate = perSecond; }
    void SetEmitting(bool emitting) { _emits = emitting; }
    void SetLooping(bool looping) { _looping = looping; }
    /// Equal seeds move alike, for shadows. 0: a new one at each start.
    void SetSeed(uint32_t seed) { _seed = seed; }
    uint32_t Seed() const { return _seed; }
    void SetStartColor(Color color) { _startColor = _startColorMax = color; }
    void SetStartColor(Color from, Color to) {
        _startColor = from;
        _startColorMax = to;
    }
    void SetStartAlpha(float alpha) {
        _startColor.a = alpha;
        if (_startColorMax.a >= 0) _startColorMax.a = alpha;
    }
    Color StartColor() const { return _startColor; }
    void SetLifetime(FloatRange seconds) { _lifetime = seconds; }
    FloatRange Lifetime() const { return _lifetime; }
    void SetDuration(float seconds) { _duration = seconds; }
    float Duration() const { return _duration; }
    /// As a share of the sheet: k / SpriteCount() is the k-th picture, counted from 0.
    void SetStartFrame(FloatRange frame) { _startFrame = frame; }
    int SpriteCount() const { return int(_sprites.size()); }
    void SetSprites(std::vector<Asset<Sprite>> sprites) { _sprites = std::move(sprites); }
    void SetSimulationSpeed(float speed) { _simulationSpeed = speed; }
    /// Units a second along the object's own x over a particle's life (0 to 1); each particle has its place between the
    /// two.
    void SetVelocityX(Curve from, Curve to) {
        _velocityX = std::move(from);
        _velocityXMax = std::move(to);
    }
    void SetShapeScale(Vec2 scale) { _shapeScale = scale; }
    void SetSimulationSpace(SimulationSpace space, SceneObject* custom = nullptr) {
        _space = space;
        _customSpace = custom;
    }
    int ParticleCount() const;

    Rect Bounds() const override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    void Draw(DrawList& list) override;

private:
    friend class ParticleSteps;
    template <class T> friend class CreationList;

    bool Step(float delta);  // true when all is over
    float EmissionEnd() const;
    bool IsAnyPlayingBelow() const;

    // ---- in ParticleMotion.cpp ----
    struct State;  // the living particles
    void Emit(float from, float to);
    /// The `index`th of a burst of `count`: each flies its own way.
    void EmitOne(float age, int index = 0, int count = 1);
    void Move(float delta);
    Affine WorldOfSpace() const;

    std::unique_ptr<State> _state;

    std::vector<Asset<Sprite>> _sprites;  // frames of the sheet
    bool _playOnEnable = true, _looping = false, _emits = true;
    float _duration = 1, _startDelay = 0, _simulationSpeed = 1;
    float _rate = -1;  // left out: 10 a second, or none where there are bursts
    std::vector<ParticleBurst> _bursts;
    uint32_t _seed = 0;

    EmitterShape _shape = EmitterShape::Point;
    float _shapeRadius = 0.5f, _shapeInner = 0, _shapeArc = 360,
          _shapeAngle = 25;  // inner: share of the radius left empty
    Vec2 _shapeScale{1, 1}, _shapeOffset;
    float _shapeRotation = 0;

    FloatRange _lifetime{1}, _speed{1}, _size{0.3f}, _rotation{0}, _spin{0}, _startFrame{0};
    Color _startColor, _startColorMax{0, 0, 0, -1};  // left out (no alpha): all have the first
    Vec2 _gravity, _velocity;                        // units a second, in world directions
    float _drag = 0, _radialSpeed = 0;
    Curve _velocityX, _velocityXMax, _sizeOverLife, _speedOverLife, _frameOverLife;
    Gradient _colorOverLife;  // left out: the last third fades
    float _additive = 0;      // 1 adds its light to what lies below
    bool _alignToVelocity = false;
    float _stretch = 0;  // longer along its way, by speed
    SimulationSpace _space = SimulationSpace::Local;
    Ref<SceneObject> _customSpace;
};
