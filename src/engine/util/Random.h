#pragma once

#include <cstdint>

/// Chance for looks: sparks, shakes, which of several sounds. What changes the board draws from the game's own seeded
/// service.
class Random {
public:
    /// From `from` up to, but never, `to`; `from` when there is nothing between them.
    static int Integer(int from, int to);
    /// Both ends included.
    static float Number(float from, float to);

    /// The same seed gives the same numbers; without one every run differs.
    static void Seed(uint64_t seed);
};
