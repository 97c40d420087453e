#pragma once

#include <cstdint>

/// The generator behind every decision of the board. Each draw makes exactly one step, so a run can be repeated from
/// its seed.
class VelmarXorShiftRandom {
public:
    VelmarXorShiftRandom();  // seeded by the system
    explicit VelmarXorShiftRandom(int32_t seed);

    int32_t Next();
    /// From `min` up to, but never, `max`; the bounds may come in either order. `min` when they are equal.
    int32_t Next(int32_t min, int32_t max);
    /// Rounding can make it `to` itself.
    float Next(float from, float to);
    /// From 0 up to, but never, 1.
    double NextDouble();

private:
    uint32_t Step();
    uint64_t _x, _y;
};
