/*
 * Pins down the contracts of small value helpers: an insertion-ordered set, a stable sort by key,
 * version numbers, calendar dates and seeded random integers. The tests mostly feed hand-picked
 * edge values and compare with results worked out in advance. They share no data of their own, but
 * the random generator is one global stream, so its test seeds it before each series it compares.
 */
#include "engine/util/Collections.h"

#include "engine/util/DateTime.h"
#include "engine/util/Random.h"
#include "engine/util/Version.h"

TEST(OrderedSet, KeepsInsertionOrder) {
    OrderedSet<std::string> set;
    for (const char* name : {"c", "a", "b", "a"}) set.Add(name);
    const OrderedSet<std::string> copy = set;
    // Remove has to be done with the referenced text before it erases or shifts elements, or it
    // would go on comparing with something else.
    EXPECT_TRUE(set.Remove(*set.begin()));  // a reference into the set itself
    EXPECT_FALSE(set.Remove("c"));
    set.Add("c");
    EXPECT_EQ(std::vector<std::string>(set.begin(), set.end()), (std::vector<std::string>{"a", "b", "c"}));
    EXPECT_EQ(std::vector<std::string>(copy.begin(), copy.end()), (std::vector<std::string>{"c", "a", "b"}));
}

TEST(StableSort, KeepsEqualOnesInOrder) {
    std::vector<std::pair<int, char>> items;
    for (int i = 0; i < 60; ++i) items.push_back({i % 3, char('A' + i)});
    // Keys 0, 1 and 2 occur twenty times each. Pairs compare by number and then by letter, so the
    // check below holds just when equal keys kept their rising letters.
    StableSortBy(items, &std::pair<int, char>::first);
    EXPECT_TRUE(std::is_sorted(items.begin(), items.end()));
}

TEST(Version, ComparesPartByPart) {
    const char* rising[] = {"0.0.0", "1.5", "1.5.0", "1.5.0.1", "1.34.0", "1.34.2", "2.0"};
    for (size_t i = 1; i < std::size(rising); ++i) {
        Version a, b;
        ASSERT_TRUE(Version::Parse(rising[i - 1], a) && Version::Parse(rising[i], b));
        EXPECT_LT(a, b);
        EXPECT_EQ(b.ToText(), rising[i]);
    }
    Version kept{7, 1};
    for (const char* text : {"", "1", "1.", ".1", "1.2.3.4.5", "1.2.3.4.", "1.2-beta", "-1.2", "1. 2", "1.99999999999"})
        EXPECT_FALSE(Version::Parse(text, kept)) << text;
    EXPECT_EQ(kept, (Version{7, 1}));
}

TEST(DateTime, SurvivesARoundTrip) {
    // One millisecond before the epoch belongs to the last day of 1969, so the split into days has
    // to round down, not towards zero.
    const std::pair<int64_t, DateTime> cases[] = {
        {0, {1970, 1, 1}},
        {-1, {1969, 12, 31, 23, 59, 59, 999}},
        {951'825'600'000, {2000, 2, 29, 12}},
        {1'767'225'600'000, {2026, 1, 1}},
    };
    for (auto& [milliseconds, date] : cases) {
        EXPECT_EQ(DateTime::FromMilliseconds(milliseconds), date);
        EXPECT_EQ(date.ToMilliseconds(), milliseconds);
    }
    // A day past the month's end carries over: 29 February 2026 counts as 1 March.
    EXPECT_EQ((DateTime{2026, 2, 29}).ToMilliseconds(), (DateTime{2026, 3, 1}).ToMilliseconds());
    EXPECT_EQ((DateTime{2026, 1, 1}).DayOfWeek(), 4);
}

TEST(Random, StaysInRangeAndRepeats) {
    const auto draw = [] {
        std::vector<int> drawn;
        for (int i = 0; i < 1000; ++i) drawn.push_back(Random::Integer(-2, 3));
        return drawn;
    };
    Random::Seed(1);
    const std::vector<int> first = draw();
    EXPECT_EQ(*std::min_element(first.begin(), first.end()), -2);
    // The upper bound is exclusive: Integer(-2, 3) yields -2 to 2. An empty range such as (5, 5)
    // gives its lower bound.
    EXPECT_EQ(*std::max_element(first.begin(), first.end()), 2);
    Random::Seed(1);
    EXPECT_EQ(draw(), first);
    EXPECT_EQ(Random::Integer(5, 5), 5);
    EXPECT_EQ(Random::Number(2, 2), 2);
}
