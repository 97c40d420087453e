#include "app/random/RandomService.h"

#include <limits>

#include "app/log/LogManager.h"
#include "engine/util/Random.h"

RandomService::RandomService() : _randomGenerator(0) {
    using Limits = std::numeric_limits<int>;
    const int seed = ::Random::Integer(Limits::min(), Limits::max());
    _randomGenerator = VelmarXorShiftRandom(seed);
    LogManager::LogInfo(LogTag::Random, "Random generator initialized with seed: " + std::to_string(seed) + ".");
}
