#include "app/random/RandomService.h"

#include "engine/test/TestEngine.h"

TEST(VelmarXorShiftRandom, RepeatsTheKnownNumbers) {
    EXPECT_EQ(VelmarXorShiftRandom(1).Next(), 67109384);
    EXPECT_EQ(VelmarXorShiftRandom(1).Next(0, 1000), 384);
    EXPECT_FLOAT_EQ(VelmarXorShiftRandom(1).Next(0.0f, 32.0f), 67109384 / 67108864.0f);
    struct Case {
        int min, max, from, to;
    };
    for (const auto& [min, max, from, to] :
         {Case{0, 1, 0, 0}, {5, 5, 5, 5}, {3, 0, 0, 2}, {-2, 2, -2, 1}, {INT_MIN, INT_MAX, INT_MIN, INT_MAX - 1}}) {
        VelmarXorShiftRandom random(-1);
        for (int i = 0; i < 100; ++i) {
            const int value = random.Next(min, max);
            EXPECT_TRUE(value >= from && value <= to) << value << " of " << min << " to " << max;
        }
    }
}

TEST(VelmarXorShiftRandom, DoesNotGetStuckOnAZeroSeed) {
    VelmarXorShiftRandom random(0);
    std::unordered_set<int> values;
    for (int i = 0; i < 50; ++i) values.insert(random.Next(0, 1000));
    EXPECT_GT(values.size(), 40u);
}

TEST(RandomService, ShufflesWithAFixedNumberOfDraws) {
    TestEngine engine;
    ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
    RandomService shuffling, drawing;
    // The engine seeds them differently, so give both the same state.
    shuffling = drawing;
    std::vector<int> list{1, 2, 3, 4, 5}, expected = list;
    shuffling.Shuffle(list);
    for (int n = 5; n > 1; --n) std::swap(expected[size_t(drawing.Random(0, n))], expected[size_t(n - 1)]);
    EXPECT_EQ(list, expected);
    EXPECT_EQ(shuffling.Random(0, 1 << 30), drawing.Random(0, 1 << 30));
    std::vector<int> one{1};
    shuffling.Shuffle(one);
    EXPECT_EQ(shuffling.Random(0, 1 << 30), drawing.Random(0, 1 << 30));
}
