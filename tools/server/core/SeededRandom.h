#pragma once

#include <cstdint>
#include <initializer_list>
#include <string_view>
#include <utility>
#include <vector>

namespace StandIn {

/// Random numbers that depend only on a seed, a purpose and some ids, and are the same on every platform. Make one
/// where it is needed (`Server::RandomFor`), so that the order of requests does not matter.
class SeededRandom {
public:
    SeededRandom(uint64_t seed, std::string_view purpose, std::initializer_list<int64_t> ids = {});

    uint64_t Next();
    /// Includes both ends.
    int Between(int least, int most) { return least + int(Next() % (uint64_t(int64_t(most) - least) + 1)); }
    /// From 0 up to, but excluding, 1.
    double Fraction() { return double(Next() >> 11) * 0x1p-53; }

    template <class T> void Shuffle(std::vector<T>& items) {
        for (size_t left = items.size(); left > 1; --left) std::swap(items[left - 1], items[Next() % left]);
    }

private:
    uint64_t _state;
};

}  // namespace StandIn
