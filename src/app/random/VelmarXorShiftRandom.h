#pragma once

#include <cstdint>

/// The generator behind every decision of the board. Each draw makes exactly one step, so a run can be repeated from
/// its seed.
class VelmarXorShiftRandom {
public:
    VelmarXorShiftRandom();  // seeded by the system
    explicit VelmarXorShiftRandom(int32_t seed);

    int32_t Next();
    /// Returns a number in [min, max), or `min` if they are equal. The bounds may come in either order.
    int32_t Next(int32_t min, int32_t max);
    /// Rounding can make the result equal to `to`.
    float Next(float from, float to);
    /// Returns a number in [0, 1).
    double NextDouble();

private:
    uint32_t Step();
    uint64_t _x, _y;
};
