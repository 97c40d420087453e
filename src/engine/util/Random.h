#pragma once

#include <cstdint>

/// Random numbers for cosmetic effects: sparks, shakes, sound variants. Anything that affects the board uses the game's
/// seeded `RandomService`.
class Random {
public:
    /// Returns a number in [from, to), or `from` if that range is empty.
    static int Integer(int from, int to);
    /// Both ends included.
    static float Number(float from, float to);

    /// The same seed gives the same numbers; without one every run differs.
    static void Seed(uint64_t seed);
};
