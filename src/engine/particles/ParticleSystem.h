#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/Event.h"
#include "engine/render/Sorting.h"
#include "engine/render/Sprite.h"

enum class StopMode : uint8_t { StopEmitting, StopAndClear };
NAMED_ENUM(SimulationSpace, Local, World, Custom);
NAMED_ENUM(EmitterShape, Point, Circle, Edge, Box, Cone);

/// Each particle gets a random value from `min` to `max`. In JSON a number, or [min, max].
struct FloatRange {
    float min = 0, max = 0;
    FloatRange() = default;
    FloatRange(float both) : min(both), max(both) {}
    FloatRange(float min, float max) : min(min), max(max) {}
};
template <> struct detail::Ops<FloatRange> : Fixed<Vec2Ops> {};

struct ParticleBurst {
    float time = 0;
    int count = 10, countMax = 0;  // random between the two if countMax is larger
    int cycles = 1;                // how often, `interval` seconds apart
    float interval = 0.1f;
    static void Describe(Description<ParticleBurst>& d);
};

/// Emits small sprites that move and fade. All settings are described fields; sizes follow the object's scale.
class ParticleSystem : public RendererBase {
public:
    static void Describe(Description<ParticleSystem>& d);
    ParticleSystem();
    ~ParticleSystem() override;

    /// Does nothing while it is emitting.
    void Play(bool withChildren = true);
    void Stop(StopMode mode = StopMode::StopEmitting, bool withChildren = true);
    bool IsPlaying() const;  // emitting, or particles alive
    /// Raised when the last particle is gone, including those of child systems; pools recycle here. Raised in the
    /// particle phase, never inside `Stop`, and not for a system that was deactivated.
    Event<> OnStopped;

    void SetEmission(float perSecond) { _rate = perSecond; }
    void SetEmitting(bool emitting) { _emits = emitting; }
    void SetLooping(bool looping) { _looping = looping; }
    /// Systems with equal seeds move identically, which shadows rely on. 0 picks a new seed at each start.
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
    /// A fraction of the sprite sheet: k / SpriteCount() selects sprite k, counted from 0.
    void SetStartFrame(FloatRange frame) { _startFrame = frame; }
    int SpriteCount() const { return int(_sprites.size()); }
    void SetSprites(std::vector<Asset<Sprite>> sprites) { _sprites = std::move(sprites); }
    void SetSimulationSpeed(float speed) { _simulationSpeed = speed; }
    /// Velocity along local x, in units per second, over a particle's life (0 to 1). Each particle uses a random blend
    /// of the two curves.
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

    bool Step(float delta);  // returns true when finished
    float EmissionEnd() const;
    bool IsAnyPlayingBelow() const;

    // ---- in ParticleMotion.cpp ----
    struct State;  // the living particles
    void Emit(float from, float to);
    /// Emits particle `index` of a burst of `count`; each gets its own direction.
    void EmitOne(float age, int index = 0, int count = 1);
    void Move(float delta);
    Affine WorldOfSpace() const;

    std::unique_ptr<State> _state;

    std::vector<Asset<Sprite>> _sprites;  // frames of the sheet
    bool _playOnEnable = true, _looping = false, _emits = true;
    float _duration = 1, _startDelay = 0, _simulationSpeed = 1;
    float _rate = -1;  // default: 10 per second, or 0 if there are bursts
    std::vector<ParticleBurst> _bursts;
    uint32_t _seed = 0;

    EmitterShape _shape = EmitterShape::Point;
    float _shapeRadius = 0.5f, _shapeInner = 0, _shapeArc = 360,
          _shapeAngle = 25;  // inner: share of the radius left empty
    Vec2 _shapeScale{1, 1}, _shapeOffset;
    float _shapeRotation = 0;

    FloatRange _lifetime{1}, _speed{1}, _size{0.3f}, _rotation{0}, _spin{0}, _startFrame{0};
    // If the maximum is unset (negative alpha), every particle gets `_startColor`.
    Color _startColor, _startColorMax{0, 0, 0, -1};
    Vec2 _gravity, _velocity;  // units a second, in world directions
    float _drag = 0, _radialSpeed = 0;
    Curve _velocityX, _velocityXMax, _sizeOverLife, _speedOverLife, _frameOverLife;
    Gradient _colorOverLife;  // default: fades out over the last third
    float _additive = 0;      // 1 is additive blending
    bool _alignToVelocity = false;
    float _stretch = 0;  // stretches a particle along its velocity, by speed
    SimulationSpace _space = SimulationSpace::Local;
    Ref<SceneObject> _customSpace;
};
