/*
 * Creates particles and moves them. Emit takes a span of the system's time and creates what falls
 * due in it, both from the steady rate and from bursts, telling each particle how long before the
 * span's end it was due. EmitOne draws the particle's properties, places it in the emitter's shape
 * and converts it to the simulation space. Move then ages, steers and removes particles in that
 * same space.
 */
#include "engine/particles/ParticleState.h"

Affine ParticleSystem::WorldOfSpace() const {
    switch (_space) {
        case SimulationSpace::Local: return Object()->ToWorld();
        case SimulationSpace::Custom: return _customSpace ? _customSpace->ToWorld() : Affine();
        default: return {};
    }
}

void ParticleSystem::Emit(float from, float to) {
    from = std::max(from - _startDelay, 0.f);
    to -= _startDelay;
    if (!_looping) to = std::min(to, _duration);
    if (!_emits || to <= from) return;

    // A negative rate means unset: 10 per second, or none if there are bursts.
    const float rate = _rate >= 0 ? _rate : _bursts.empty() ? 10 : 0;
    _state->owed += rate * (to - from);
    // Fractions carry over. At a rate of 10 with nothing owed before, a span of 0.25 s owes 2.5:
    // two particles appear with ages 0.15 and 0.05, and 0.5 remains for the next span.
    for (; _state->owed >= 1; --_state->owed) EmitOne((_state->owed - 1) / rate);

    const int firstPass = _looping && _duration > 0 ? int(from / _duration) : 0,
              lastPass = _looping && _duration > 0 ? int(to / _duration) : 0;
    for (int pass = firstPass; pass <= lastPass; ++pass)
        for (const ParticleBurst& burst : _bursts)
            for (int cycle = 0; cycle < burst.cycles; ++cycle) {
                const float time = float(pass) * _duration + burst.time + float(cycle) * burst.interval;
                // The end is excluded, so a burst on the border of two spans fires once. With a
                // duration of 2, a looping span from 3.9 to 4.1 covers passes 1 and 2, and a burst
                // at time 0 fires at 4 with age 0.1.
                if (time < from || time >= to) continue;
                const int more =
                    burst.countMax > burst.count ? int(_state->Chance() * float(burst.countMax - burst.count + 1)) : 0;
                const int count = burst.count + more;
                for (int i = 0; i < count; ++i) EmitOne(to - time, i, count);
            }
}

/// Always draws the same count of random numbers, so that systems with equal seeds move alike whatever their settings.
void ParticleSystem::EmitOne(float age, int index, int count) {
    State& state = *_state;
    const auto from = [&](FloatRange range) { return Lerp(range.min, range.max, state.Chance()); };
    Particle particle;
    // Keeps the division by life in Move away from zero.
    particle.life = std::max(from(_lifetime), 0.001f);
    const float speed = from(_speed);
    particle.size = from(_size);
    particle.rotation = from(_rotation);
    particle.spin = from(_spin);
    particle.frame = from(_startFrame);
    particle.between = state.Chance();
    particle.color = Lerp(_startColor, _startColorMax.a < 0 ? _startColor : _startColorMax, state.Chance());
    const float along = (float(index) + state.Chance()) / float(count),
                across = state.Chance();  // a burst is spread evenly instead
    // Comes after the draws above, so a full system still uses up its random numbers.
    if (state.particles.size() >= State::Most) return;

    Vec2 place;
    float direction = 90;  // up
    switch (_shape) {
        case EmitterShape::Point:
        case EmitterShape::Circle: {
            direction += (along - 0.5f) * _shapeArc;
            // The square root spreads particles evenly over the ring's area: with no hole inside,
            // a draw of 0.25 lands at half the radius.
            const float angle = direction * (Pi / 180),
                        distance = _shapeRadius * std::sqrt(Lerp(_shapeInner * _shapeInner, 1, across));
            if (_shape == EmitterShape::Circle) place = Vec2(std::cos(angle), std::sin(angle)) * distance;
            break;
        }
        case EmitterShape::Edge: place = {(along * 2 - 1) * _shapeRadius, 0}; break;
        case EmitterShape::Box: place = {along - 0.5f, across - 0.5f}; break;
        case EmitterShape::Cone:
            place = {(along * 2 - 1) * _shapeRadius, 0};
            // Fans out from the middle: at the right end, where along is 1, an angle of 25 turns
            // the direction from 90 to 65 degrees.
            direction -= (along * 2 - 1) * _shapeAngle;
            break;
    }
    const float turn = _shapeRotation * (Pi / 180), angle = direction * (Pi / 180) + turn;
    const Affine shape{std::cos(turn), std::sin(turn), -std::sin(turn), std::cos(turn), _shapeOffset.x, _shapeOffset.y};
    particle.place = shape.Apply(place * _shapeScale);
    particle.velocity = Vec2(std::cos(angle), std::sin(angle)) * speed;
    if (_space != SimulationSpace::Local) {
        const Affine toSpace = WorldOfSpace().Inverted() * Object()->ToWorld();
        particle.place = toSpace.Apply(particle.place);
        particle.velocity = toSpace.Turn(particle.velocity);
        particle.rotation += std::atan2(toSpace.b, toSpace.a) * (180 / Pi);
    }
    particle.way = particle.velocity;
    particle.age = std::min(age, particle.life);
    particle.place += particle.velocity * particle.age;
    state.particles.push_back(particle);
}

void ParticleSystem::Move(float delta) {
    const Affine fromWorld = WorldOfSpace().Inverted(),
                 fromObject = _space == SimulationSpace::Local ? Affine() : fromWorld * Object()->ToWorld();
    const Vec2 gravity = fromWorld.Turn(_gravity) * delta, drift = fromWorld.Turn(_velocity);
    const Vec2 sideways = fromObject.Turn({1, 0}), center = fromObject.Apply(_shapeOffset);
    // Strong drag stops a particle but can't reverse it: a drag of 20 over 0.1 s would give -1 and
    // is held at 0.
    const float kept = std::max(1 - _drag * delta, 0.f);

    size_t living = 0;
    for (Particle& particle : _state->particles) {
        particle.age += delta;
        if (particle.age >= particle.life) continue;
        const float t = particle.age / particle.life;
        particle.velocity = (particle.velocity + gravity) * kept;
        // The curves, drift and radial speed change only this step's way; velocity keeps just
        // gravity and drag, so the others don't add up from step to step.
        Vec2 way = particle.velocity;
        if (!_speedOverLife.Keys().empty()) way *= _speedOverLife.Evaluate(t);
        way += drift;
        if (!_velocityX.Keys().empty()) {
            const float one = _velocityX.Evaluate(t);
            way += sideways *
                   (_velocityXMax.Keys().empty() ? one : Lerp(one, _velocityXMax.Evaluate(t), particle.between));
        }
        if (_radialSpeed != 0) way += (particle.place - center).Normalized() * _radialSpeed;
        particle.way = way;
        particle.place += way * delta;
        particle.rotation += particle.spin * delta;
        // Packs the living ones to the front in order; the write position never passes the current
        // particle, so no unread one is overwritten.
        _state->particles[living++] = particle;
    }
    _state->particles.resize(living);
}
