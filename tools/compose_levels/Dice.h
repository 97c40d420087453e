#pragma once

#include <algorithm>
#include <cstdint>
#include <random>
#include <vector>

/// Random choices that depend on the seed alone; the standard distributions differ between libraries.
class Dice {
public:
    explicit Dice(uint32_t seed) : _engine(seed) {}

    /// From 0 to `count` - 1.
    int Below(int count) { return int(_engine() % uint32_t(count)); }
    /// From 0 up to, but not including, 1.
    double Fraction() { return double(_engine()) / 4294967296.0; }
    bool Chance(double probability) { return Fraction() < probability; }

    template <class List> void Shuffle(List& list) {
        for (int i = int(list.size()); i > 1; --i) std::swap(list[size_t(i - 1)], list[size_t(Below(i))]);
    }

private:
    std::mt19937 _engine;
};
