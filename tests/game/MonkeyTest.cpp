#include "game/Monkey.h"

namespace {

int FromEnvironment(const char* name, int fallback) {
    const char* const text = std::getenv(name);
    return text ? std::atoi(text) : fallback;
}

/// The parameter is the player's level. MONKEY_SEED and MONKEY_MINUTES choose another run.
class MonkeyTest : public Monkey, public testing::WithParamInterface<int> {};

TEST_P(MonkeyTest, RandomPlayNeverBreaksOrBlocksTheGame) {
    Roam(GetParam(), FromEnvironment("MONKEY_SEED", 1), FromEnvironment("MONKEY_MINUTES", 2));
}

INSTANTIATE_TEST_SUITE_P(FromLevel, MonkeyTest, testing::Values(1, 15, 40, 1001), testing::PrintToStringParamName());

}  // namespace
