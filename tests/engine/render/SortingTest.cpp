/*
 * Checks which of several overlapping things is drawn last. Two tests build coloured squares on a
 * `Stage` and read the colour in front from the picture. The third leaves pictures out and feeds
 * changing runs to a single `DrawOrder`, whose answer must equal that of `std::stable_sort` in
 * every frame.
 */
#include <random>

#include "engine/render/Stage.h"
#include "engine/render/pipeline/DrawOrder.h"

// Red is made first, green second, in the same place.
TEST(Sorting, DecidesWhatLiesInFront) {
    // The defaults are zero, so a case names only what differs between the two squares.
    struct Look {
        int layer = 0, order = 0;
        float z = 0, parentZ = 0;
    };
    struct Case {
        const char* rule;
        Look red, green;
        const char* front;
    };
    // Red loses a tie because it is made first, so a rule that is ignored shows up as green. With
    // parents, red lies at 1 - 3 = -2, in front of green at -1. Orders of 40001 and 40000 would
    // become equal if they were cut to 16 bits, and the last pair would overflow if orders were
    // compared by subtraction.
    const Case cases[] = {
        {"the later one lies in front", {}, {}, "green"},
        {"smaller z is in front", {.z = -1}, {}, "red"},
        {"z adds up along parents", {.z = 1, .parentZ = -3}, {.z = -1}, "red"},
        {"order beats z", {.order = 1}, {.z = -5}, "red"},
        {"layer beats order", {.layer = 1, .order = -5000}, {.order = 5000}, "red"},
        {"orders are never clamped", {.order = 40001}, {.order = 40000}, "red"},
        {"the largest and the smallest order", {.order = INT32_MAX}, {.order = INT32_MIN}, "red"},
    };
    Stage stage;
    for (const auto& [rule, red, green, front] : cases) {
        SCOPED_TRACE(rule);
        SceneObject* const parents = CreateObject("Both");
        const auto add = [&](const Look& look, Color color) {
            SpriteRenderer* const sprite = stage.Add("Square", {}, {1, 1}, color);
            SceneObject* const parent = CreateObject("Parent", parents);
            parent->SetLocalZ(look.parentZ);
            // The sprite's local values stay as they are, so the parent's z adds to them instead
            // of being balanced out.
            sprite->Object()->SetParent(parent, Keep::Local);
            sprite->Object()->SetLocalZ(look.z);
            sprite->SetLayerId(look.layer);
            sprite->SetOrder(look.order);
        };
        add(red, Color(1, 0, 0));
        add(green, Color(0, 1, 0));
        stage.Shoot();
        EXPECT_EQ(stage.At({}), front);
        // Both squares hang below this object and go with it, leaving the place empty for the next
        // case.
        Destroy(parents);
    }
}

// Red far in front and green far behind in a group of order 5; blue outside of it.
TEST(Sorting, AGroupIsDrawnAsOneUnit) {
    struct Case {
        int blueOrder;
        const char* place;
        const char* front;
    };
    const Case cases[] = {{4, "behind the whole group", "red"}, {6, "in front of the whole group", "blue"}};
    Stage stage;
    SceneObject* const group = CreateObject("Group");
    group->AddComponent<SortingGroup>()->SetOrder(5);
    SceneObject* const inner = CreateObject("Inner", group);
    // This 100 counts only among the members of the outer group. It lifts red above green, which
    // has order 0, but not above blue with order 6.
    inner->AddComponent<SortingGroup>()->SetOrder(100);
    SpriteRenderer* const red = stage.Add("Square", {}, {1, 1}, Color(1, 0, 0));
    red->Object()->SetParent(inner);
    red->SetOrder(-100);  // counts inside its own group only
    SpriteRenderer* const green = stage.Add("Square", {}, {3, 1}, Color(0, 1, 0));
    green->Object()->SetParent(group);
    SpriteRenderer* const blue = stage.Add("Square", {}, {2, 1}, Color(0, 0, 1));
    for (const auto& [order, place, front] : cases) {
        SCOPED_TRACE(place);
        blue->SetOrder(order);
        stage.Shoot();
        EXPECT_EQ(stage.At({}), front);
        // Red reaches to 0.5, blue to 1 and green to 1.5, so 0.8 shows whether blue also lies in
        // front of green.
        EXPECT_EQ(stage.At({0.8f, 0}), order == 4 ? "green" : "blue");
    }
}

// Whether the last frame's order is repaired or everything is sorted again, the result is that of a stable sort.
TEST(Sorting, StaysRightWhileTheSceneChanges) {
    std::mt19937 random(7);
    std::vector<DrawRun> runs;
    // Kept over all frames, since the order of one frame is the starting point for the next.
    DrawOrder order;
    for (int frame = 0; frame < 60; ++frame) {
        // Frames 0, 20 and 40 change up to 500 runs, the others at most six and sometimes none.
        const int changes = frame % 20 == 0 ? 500 : frame % 7;
        // Every fifteenth frame loses the last run and the next one gets a fresh run back, so the
        // remembered order has to cope with both.
        runs.resize(frame % 15 == 14 ? 499 : 500);
        for (int i = 0; i < changes; ++i) {
            DrawRun& run = runs[random() % runs.size()];
            run.place = DrawRun::PlaceOf(int(random() % 3), int(random() % 2000) - 1000);
            // Few depths, and runs that were never changed, give equal keys, where only a stable
            // sort has a single right answer.
            run.depth = DrawRun::DepthOf(float(int(random() % 5)) - 2);
        }
        std::vector<uint32_t> expected(runs.size());
        for (size_t i = 0; i < runs.size(); ++i) expected[i] = uint32_t(i);
        std::stable_sort(expected.begin(), expected.end(), [&](uint32_t a, uint32_t b) {
            return std::pair(runs[a].place, runs[a].depth) < std::pair(runs[b].place, runs[b].depth);
        });
        const auto sorted = order.Sort(runs);
        // Stops at the first wrong frame, because later frames build on its order.
        ASSERT_TRUE(std::ranges::equal(sorted, expected)) << "frame " << frame;
    }
}
