#include "server/core/SeededRandom.h"

namespace StandIn {

SeededRandom::SeededRandom(uint64_t seed, std::string_view purpose, std::initializer_list<int64_t> ids) : _state(seed) {
    for (const unsigned char letter : purpose) _state = Next() ^ letter;
    for (const int64_t id : ids) _state = Next() ^ uint64_t(id);
}

// SplitMix64.
uint64_t SeededRandom::Next() {
    uint64_t mixed = _state += 0x9e3779b97f4a7c15;
    mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
    return mixed ^ (mixed >> 31);
}

}  // namespace StandIn
