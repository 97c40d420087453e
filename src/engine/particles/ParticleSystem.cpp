/*
 * Runs particle systems frame by frame and draws their living particles as quads. Once a frame, a
 * static step goes through the enabled systems; each moves its particles, emits new ones for the
 * elapsed span and reports whether it has just finished. Only after that pass do the finished ones
 * raise their event. Playing, stopping and disabling merely change the shared state, which
 * stepping, bounds and drawing then read.
 */
#include "engine/particles/ParticleSystem.h"

#include "engine/core/World.h"
#include "engine/particles/ParticleState.h"
#include "engine/render/Brush.h"
#include "engine/render/Material.h"
#include "engine/render/Textures.h"
#include "engine/render/pipeline/CreationList.h"
#include "engine/util/Random.h"

REGISTER_COMPONENT(ParticleSystem);

void ParticleBurst::Describe(Description<ParticleBurst>& d) { FIELDS(time, count, countMax, cycles, interval); }

void ParticleSystem::Describe(Description<ParticleSystem>& d) {
    using P = ParticleSystem;
    d.Base<RendererBase>();
    FIELD(_sprites).Optional();
    FIELDS(_playOnEnable, _looping);
    d.Field("Emitting", &P::_emits);
    FIELDS(_duration, _startDelay, _simulationSpeed, _rate, _bursts, _seed);

    FIELDS(_shape, _shapeRadius, _shapeInner, _shapeArc, _shapeAngle, _shapeScale, _shapeOffset, _shapeRotation);

    FIELDS(_lifetime, _speed);
    d.Field("ParticleSize", &P::_size);
    FIELDS(_rotation, _spin, _startFrame, _startColor, _startColorMax, _gravity, _velocity, _drag, _radialSpeed,
           _velocityX, _velocityXMax, _sizeOverLife, _speedOverLife, _frameOverLife, _colorOverLife, _additive,
           _alignToVelocity, _stretch, _space);
    FIELD(_customSpace).Optional();
}

// `State` is incomplete in the header, so the constructor and destructor must be defined here,
// where `unique_ptr` can see the whole type.
ParticleSystem::ParticleSystem() : _state(std::make_unique<State>()) {}
ParticleSystem::~ParticleSystem() = default;

// ---- playing ----

class ParticleSteps {
public:
    static CreationList<ParticleSystem>& Enabled() {
        // Never deleted, so the list stays usable however late a component is disabled.
        static auto* systems = new CreationList<ParticleSystem>();
        return *systems;
    }
    static void Step() {
        // Static only to keep its capacity between frames. It holds `Ref`s because a handler may
        // destroy a system that is still waiting in the list, so each one is resolved again just
        // before its event.
        static std::vector<Ref<ParticleSystem>> stopped;
        stopped.clear();
        for (const auto& entry : Enabled().Items())
            if (entry.item->Step(Time::Delta())) stopped.push_back(entry.item);
        for (size_t i = 0; i < stopped.size(); ++i)  // handlers may do anything to any system
            if (ParticleSystem* const system = stopped[i].Get()) system->OnStopped.Raise();
    }
};
static const FrameStep stepParticles(Phase::Particles, ParticleSteps::Step);

void ParticleSystem::OnEnable() {
    RendererBase::OnEnable();
    ParticleSteps::Enabled().Add(this);
    if (_playOnEnable) Play(false);
}

void ParticleSystem::OnDisable() {
    RendererBase::OnDisable();
    ParticleSteps::Enabled().Remove(this);
    _state->particles.clear();
    // Without a stop owed, `Step` returns at once, so a deactivated system raises nothing, not
    // even after it is enabled again.
    _state->isEmitting = _state->isStopOwed = false;
}

void ParticleSystem::Play(bool withChildren) {
    if (withChildren) {
        for (ParticleSystem* system : Object()->GetComponentsBelow<ParticleSystem>()) system->Play(false);
        return;
    }
    if (_state->isEmitting || !IsActiveAndEnabled()) return;
    // Particles left from an earlier run stay alive; only the clock and the emission debt restart.
    // If that run still owed its stop, both runs share a single `OnStopped`.
    _state->time = _state->owed = 0;
    _state->isEmitting = _state->isStopOwed = true;
    _state->Seed(_seed ? _seed : uint32_t(Random::Integer(1, INT32_MAX)));
}

void ParticleSystem::Stop(StopMode mode, bool withChildren) {
    if (withChildren) {
        for (ParticleSystem* system : Object()->GetComponentsBelow<ParticleSystem>()) system->Stop(mode, false);
        return;
    }
    // `isStopOwed` stays set, so the event comes from a later `Step`, even if the particles are
    // cleared here.
    _state->isEmitting = false;
    if (mode == StopMode::StopAndClear) _state->particles.clear();
}

bool ParticleSystem::IsPlaying() const { return _state->isEmitting || !_state->particles.empty(); }
int ParticleSystem::ParticleCount() const { return int(_state->particles.size()); }

/// A system that has only bursts stops emitting after the last one, whatever its duration.
float ParticleSystem::EmissionEnd() const {
    if (_looping) return INFINITY;
    if (_rate > 0 || !_emits || _bursts.empty()) return _startDelay + _duration;
    // A burst at 0.5 with 3 cycles 0.25 apart fires last at 0.5 + 2 * 0.25 = 1. With a start delay
    // of 2 and a duration of 5, emission ends at 3; a duration of 0.8 would cut that to 2.8.
    float last = 0;
    for (const ParticleBurst& burst : _bursts)
        last = std::max(last, burst.time + float(burst.cycles - 1) * burst.interval);
    return _startDelay + std::min(last, _duration);
}

bool ParticleSystem::IsAnyPlayingBelow() const {
    bool any = false;
    Object()->VisitComponents(Inactive::Skip, [&](Component& component) {
        if (const auto* system = dynamic_cast<const ParticleSystem*>(&component)) any |= system->IsPlaying();
    });
    return any;
}

bool ParticleSystem::Step(float delta) {
    State& state = *_state;
    // The stop is owed from `Play` until the event, so an idle system costs nothing here.
    if (!state.isStopOwed) return false;
    delta *= _simulationSpeed;
    // Moves before emitting, so that particles born in this step are not moved by its whole delta.
    Move(delta);
    if (state.isEmitting) {
        const float before = state.time;
        state.time += delta;
        Emit(before, state.time);
        // Tested after `Emit`, so the step that crosses the end still emits its span.
        state.isEmitting = state.time <= EmissionEnd();
    }
    if (IsPlaying() || IsAnyPlayingBelow()) return false;
    // Cleared before reporting, so each run finishes once.
    state.isStopOwed = false;
    return true;
}

// ---- drawing ----

Rect ParticleSystem::Bounds() const {
    const Vec2 position = Object()->Position().XY();
    if (_state->particles.empty()) return {position, position};
    const Affine world = WorldOfSpace();
    // An inverted infinite rectangle, which the first join replaces with that particle's box. The
    // empty case has returned above, so it can't leak out.
    Rect bounds{{INFINITY, INFINITY}, {-INFINITY, -INFINITY}};
    for (const Particle& particle : _state->particles) {
        const Vec2 place = world.Apply(particle.place), reach(particle.size / 2, particle.size / 2);
        bounds = bounds.Joined({place - reach, place + reach});
    }
    return bounds;
}

/// The picture of a particle: its frame of the sheet, cut to what is visible and made one unit large.
struct SheetFrame {
    Vec2 center, half{0.5f, 0.5f};
    Sprite::Corner texture[4] = {{0, 65535}, {0, 0}, {65535, 0}, {65535, 65535}},
                   place[4] = {{0, 0}, {0, 65535}, {65535, 65535}, {65535, 0}};

    void Show(const Sprite& sprite) {
        // The longer side of the sprite becomes 1: a sprite of 2 by 1 gets scale 0.5 and, if
        // wholly visible, half extents of 0.5 and 0.25. The lower limit avoids a division by zero.
        const float scale = 1 / std::max({sprite.Size().x, sprite.Size().y, 0.001f});
        center = (sprite.VisibleRect().Center() - sprite.Size() * 0.5f) * scale;
        half = sprite.VisibleQuad().half * scale;
        std::copy_n(sprite.VisibleQuad().texture, 4, texture);
        std::copy_n(sprite.VisibleQuad().place, 4, place);
    }
};

static Color FadingColor(const Gradient& gradient, float t) {
    // Without keys, alpha stays 1 until t = 2/3 and then falls evenly; at t = 0.9 it is 0.3.
    return gradient.Keys().empty() ? Color(1, 1, 1, std::min((1 - t) * 3, 1.f)) : gradient.Evaluate(t);
}

static bool ShareTexture(const std::vector<Asset<Sprite>>& sprites) {
    // An empty list counts as shared and never reaches `sprites[0]`. One missing sprite makes the
    // result false.
    return std::all_of(sprites.begin(), sprites.end(), [&](const Asset<Sprite>& sprite) {
        return sprite && sprites[0] && Textures::Of(*sprite).texture == Textures::Of(*sprites[0]).texture;
    });
}

void ParticleSystem::Draw(DrawList& list) {
    const std::vector<Particle>& particles = _state->particles;
    if (particles.empty() || _color.a <= 0) return;
    const Affine world = WorldOfSpace(), &object = Object()->ToWorld();
    // Sizes follow the object, wherever the particles fly.
    const Affine sizes = _space == SimulationSpace::Local ? world : [&] {
        // The root of the determinant is the uniform scale that keeps the area: 2 by 8 gives 4.
        // Mirroring makes the determinant negative, hence the absolute value. Rotation is not
        // passed on.
        const float scale = std::sqrt(std::abs(object.a * object.d - object.b * object.c));
        return Affine{scale, 0, 0, scale, 0, 0};
    }();

    const int frames = SpriteCount();
    // The start range as whole frames, end excluded. With 4 frames, 0.25 to 0.75 gives 1 and 3, so
    // frames 1 and 2. The 0.001 absorbs rounding in fractions such as k / 4, and the outer maximum
    // keeps one frame when both limits are equal.
    const float firstFrame = std::floor(_startFrame.min * float(frames) + 0.001f),
                endFrame = std::max(std::ceil(_startFrame.max * float(frames) - 0.001f), firstFrame + 1);
    const Sprite* current = nullptr;
    SheetFrame sheet;
    Brush brush(frames > 0 ? _sprites[0].Get() : nullptr, _material.Get(), _color);
    const bool isOneRun = ShareTexture(_sprites);
    // With one texture, all quads are reserved at once. Otherwise each is added on its own, after
    // `SetSprite` has chosen its texture.
    DrawList::Vertex* vertex = isOneRun ? brush.Add(list, int(particles.size())) : nullptr;
    for (const Particle& particle : particles) {
        const float t = particle.age / particle.life;
        if (frames > 0) {
            float frame = std::clamp(std::floor(particle.frame * float(frames) + 0.001f), firstFrame, endFrame - 1);
            // The curve adds an offset to the start frame. A value of 1 with 4 frames would give 4
            // and is capped at 3; the modulo below then wraps the sum, so start 3 plus offset 2
            // shows frame 1.
            if (!_frameOverLife.Keys().empty())
                frame += std::min(std::floor(_frameOverLife.Evaluate(t) * float(frames)), float(frames - 1));
            const Sprite* const sprite = _sprites[size_t(frame) % size_t(frames)].Get();
            // A missing sprite keeps the previous picture.
            if (sprite && sprite != current) {
                current = sprite;
                sheet.Show(*sprite);
                brush.SetSprite(*sprite);
            }
        }
        if (!isOneRun) vertex = brush.Add(list, 1);
        brush.SetColor(particle.color * _color * FadingColor(_colorOverLife, t), _additive);

        const float size = particle.size * (_sizeOverLife.Keys().empty() ? 1 : _sizeOverLife.Evaluate(t));
        const float angle =
            _alignToVelocity ? std::atan2(particle.way.y, particle.way.x) : particle.rotation * (Pi / 180);
        // Stretch lengthens only the right axis: size 0.3, stretch 0.1 and speed 5 give a length
        // of 0.8 and a height of 0.3 before scaling. That axis follows the velocity if
        // `_alignToVelocity` is set.
        const Vec2 right =
                       sizes.Turn(Vec2(std::cos(angle), std::sin(angle)) * (size + _stretch * particle.way.Length())),
                   up = sizes.Turn(Vec2(-std::sin(angle), std::cos(angle)) * size);
        const Vec2 center = world.Apply(particle.place) + right * sheet.center.x + up * sheet.center.y,
                   x = right * sheet.half.x, y = up * sheet.half.y;
        // The order must match the corner arrays in `SheetFrame`: lower left, upper left, upper
        // right, lower right.
        const Vec2 corners[] = {center - x - y, center - x + y, center + x + y, center + x - y};
        for (int i = 0; i < 4; ++i) brush.Put(*vertex++, corners[i], sheet.texture[i], sheet.place[i]);
    }
}
