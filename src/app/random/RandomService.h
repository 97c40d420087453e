#pragma once

#include <iterator>
#include <utility>

#include "app/random/VelmarXorShiftRandom.h"
#include "app/scopes/ServiceScope.h"

/// The source of every random gameplay decision; each draw takes a fixed number of steps, and the seed is logged.
/// Cosmetic effects use the engine's `Random`.
class RandomService final : public ApplicationScoped<RandomService> {
public:
    RandomService();

    /// Returns a number in [min, max).
    int Random(int min, int max) { return _randomGenerator.Next(min, max); }
    float Random(float min, float max) { return _randomGenerator.Next(min, max); }

    /// Shuffles in place, drawing size - 1 random numbers.
    template <class List> void Shuffle(List& list) {
        for (int n = int(std::size(list)); n > 1;) {
            const int k = Random(0, n--);
            if (k != n) std::swap(list[size_t(k)], list[size_t(n)]);
        }
    }

private:
    VelmarXorShiftRandom _randomGenerator;
};
