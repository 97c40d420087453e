#pragma once

#include <iterator>
#include <utility>

#include "app/random/VelmarXorShiftRandom.h"
#include "app/scopes/ServiceScope.h"

/// Every random decision of the game draws from here, in a fixed number of steps. The seed stands in the log. For mere
/// looks there is the engine's `Random`.
class RandomService final : public ApplicationScoped<RandomService> {
public:
    RandomService();

    /// From `min` up to, but never, `max`.
    int Random(int min, int max) { return _randomGenerator.Next(min, max); }
    float Random(float min, float max) { return _randomGenerator.Next(min, max); }

    /// In place; draws one number less than there are elements.
    template <class List> void Shuffle(List& list) {
        for (int n = int(std::size(list)); n > 1;) {
            const int k = Random(0, n--);
            if (k != n) std::swap(list[size_t(k)], list[size_t(n)]);
        }
    }

private:
    VelmarXorShiftRandom _randomGenerator;
};
