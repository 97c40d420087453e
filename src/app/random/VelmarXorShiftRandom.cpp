#include "app/random/VelmarXorShiftRandom.h"

#include <cstring>

#include "engine/util/Encoding.h"

static int32_t SystemNumber() {
    int32_t number;
    std::memcpy(&number, RandomBytes(sizeof number).data(), sizeof number);
    return number;
}

VelmarXorShiftRandom::VelmarXorShiftRandom()
    : _x(uint64_t(int64_t(SystemNumber()))), _y(uint64_t(int64_t(SystemNumber()))) {
    if (!_x && !_y) _x = 1;
}

VelmarXorShiftRandom::VelmarXorShiftRandom(int32_t seed)
    : _x(uint64_t(int64_t(seed)) << 3), _y(uint64_t(int64_t(seed)) >> 3) {
    if (!_x && !_y) _x = 0x9E3779B97F4A7C15;  // an all-zero state would stay zero forever
}

uint32_t VelmarXorShiftRandom::Step() {
    uint64_t t = _x;
    const uint64_t s = _y;
    t ^= t << 23;
    _x = s;
    _y = t ^ s ^ (t >> 17) ^ (s >> 26);
    return uint32_t(s + _y);
}

int32_t VelmarXorShiftRandom::Next() { return int32_t(Step()); }

int32_t VelmarXorShiftRandom::Next(int32_t min, int32_t max) {
    const uint32_t u = Step() & 0x7FFFFFFF;
    if (min > max) std::swap(min, max);
    if (min == max) return min;
    return int32_t(min + int64_t(u) % (int64_t(max) - min));
}

float VelmarXorShiftRandom::Next(float from, float to) { return (to - from) * float(NextDouble()) + from; }
double VelmarXorShiftRandom::NextDouble() { return (Step() & 0x7FFFFFFF) * 0x1p-31; }
