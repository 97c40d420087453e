#pragma once

#include "engine/particles/ParticleSystem.h"

/// Positions and velocities are in simulation space.
struct Particle {
    Vec2 place, velocity;
    Vec2 way;  // total velocity in the last step, per second
    float age = 0, life = 1;
    float size = 1, rotation = 0, spin = 0;
    float between = 0;  // blend factor between the two velocity curves
    float frame = 0;    // fraction of the sprite sheet
    Color color;
};

struct ParticleSystem::State {
    static constexpr size_t Most = 5000;

    std::vector<Particle> particles;  // the oldest first
    float time = 0;                   // since `Play`
    float owed = 0;                   // particles due by the emission rate but not yet emitted
    bool isEmitting = false;
    bool isStopOwed = false;  // `OnStopped` is still to come

    /// Returns a random number in [0, 1).
    float Chance() {
        random ^= random << 13;
        random ^= random >> 17;
        random ^= random << 5;
        return float(random >> 8) * 0x1p-24f;
    }
    void Seed(uint32_t seed) {
        random = (seed + 1) * 2654435769u;
        if (random == 0) random = 1;
        Chance();
    }
    uint32_t random = 1;
};
