#include "board/TestLevel.h"

// The fixture itself: taps reach the board as a finger's do, columns refill as told, and what is seen is what the rules
// know.
TEST(TestLevel, PlaysABoardFromAPicture) {
    struct Case {
        const char* before;
        int x, y;
        const char* after;
        TestLevel::Options options = {};
    };
    const Case cases[] = {
        {"rr/gb", 0, 1, "../gb"},
        {"rr/gb", 0, 0, "rr/gb"},              // no match, no move
        {"gb/##/rr/yo", 0, 1, "../##/gb/yo"},  // falls across holes
        {"gb/rr", 1, 0, "yo/gb", {.refill = {"y", "o"}}},
        {"rr", 0, 0, "bb", {.endlessRefill = "b"}},
        {"c2 c bk/r r g", 0, 0, "c.k/..g"},  // with blanks: the notation of level files
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.before);
        TestLevel level(c.before, c.options);
        level.Tap(c.x, c.y);
        level.RunUntilSettled();
        EXPECT_EQ(level.Picture(), c.after);
    }
}

TEST(TestLevel, RepeatsItselfFrameForFrame) {
    const auto play = [](uint32_t seed) {
        TestLevel level("rgbr/grbb/ggrr/brgb", {.endlessRefill = "rgb", .seed = seed});
        std::vector<uint64_t> frames;
        for (int i = 0; i < 600; ++i) {
            if (i % 30 == 0) level.Tap(i / 30 % 4, i / 120 % 4);
            level.Step();
            frames.push_back(level.Checksum());
        }
        level.RunUntilSettled();
        return frames;
    };
    const auto first = play(3);
    EXPECT_EQ(play(3), first);
    EXPECT_NE(play(4), first);
}
