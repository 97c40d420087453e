#include "engine/util/Random.h"

#include <chrono>

static uint64_t state = uint64_t(std::chrono::system_clock::now().time_since_epoch().count());

/// 32 well mixed bits (SplitMix64).
static uint32_t Next() {
    uint64_t bits = state += 0x9E3779B97F4A7C15;
    bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
    return uint32_t((bits ^ bits >> 31) >> 32);
}

int Random::Integer(int from, int to) {
    if (to <= from) return from;
    const uint64_t count = uint64_t(int64_t(to) - from);
    return int(from + int64_t(count * Next() >> 32));
}

float Random::Number(float from, float to) { return float(from + (double(to) - from) * (double(Next()) / 0xFFFFFFFF)); }

void Random::Seed(uint64_t seed) { state = seed; }
