#pragma once

#include "engine/particles/ParticleSystem.h"

/// Places and velocities are in the simulation space.
struct Particle {
    Vec2 place, velocity;
    Vec2 way;  // of the last step, a second: with all that acts on it
    float age = 0, life = 1;
    float size = 1, rotation = 0, spin = 0;
    float between = 0;  // of the two velocity curves
    float frame = 0;    // share of the sheet
    Color color;
};

struct ParticleSystem::State {
    static constexpr size_t Most = 5000;

    std::vector<Particle> particles;  // the oldest first
    float time = 0;                   // since `Play`
    float owed = 0;                   // particles, by the rate
    bool isEmitting = false;
    bool isStopOwed = false;  // `OnStopped` is still to come

    /// From 0 up to 1.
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
