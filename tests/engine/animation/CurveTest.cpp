/*
 * Checks easings, curves and gradients against values worked out from their formulas. Most curves
 * and the gradient are read from JSON through a small described type, and one curve is loaded as
 * an asset from a file that the test writes.
 */
#include "engine/animation/CurveAsset.h"
#include "engine/animation/Ease.h"
#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"

namespace {

struct Shape {
    Curve curve;
    Gradient gradient;
    static void Describe(Description<Shape>& d) {
        d.Field("curve", &Shape::curve);
        d.Field("gradient", &Shape::gradient);
    }
};

TEST(Easings, FollowTheirFormulas) {
    struct Case {
        Ease ease;
        // An amount of 0 stands for the usual strength: OutBack at 0.5 then gives about 1.0877,
        // while 3 gives 1 - 4 * 0.125 + 3 * 0.25 = 1.25.
        float t, value, amount = 0;
    };
    const Case cases[] = {
        {Ease::Linear, 0.25f, 0.25f},
        {Ease::InSine, 0.5f, 0.29289f},
        {Ease::OutQuad, 0.25f, 0.4375f},
        {Ease::InOutCubic, 0.25f, 0.0625f},
        {Ease::InQuart, 0.5f, 0.0625f},
        {Ease::OutQuint, 0.5f, 0.96875f},
        {Ease::InExpo, 0.9f, 0.5f},
        {Ease::OutBack, 0.5f, 1.0876975f},
        {Ease::OutBack, 0.5f, 1.25f, 3},
        {Ease::InOutBack, 0.25f, -0.0996818f},
        {Ease::OutElastic, 0.15f, 1.3535534f},
        {Ease::OutElastic, 0.3f, 1.125f, 0.6f},
        {Ease::OutBounce, 0.5f, 0.765625f},
        {Ease::InBounce, 0.5f, 0.234375f},
    };
    for (const auto& [ease, t, value, amount] : cases)
        EXPECT_NEAR(Evaluate(ease, t, amount), value, 1e-4) << EnumName(ease) << " at " << t;
    // The ends must be exact, so that a motion lands on its target. The bare formula of InExpo,
    // 2^(10(t - 1)), would give about 0.001 at 0. The values close to the ends show that no easing
    // jumps there.
    for (const auto& [name, ease] : EnumEntries<Ease>) {
        EXPECT_EQ(Evaluate(Ease(ease), 0), 0) << name;
        EXPECT_EQ(Evaluate(Ease(ease), 1), 1) << name;
        EXPECT_NEAR(Evaluate(Ease(ease), 0.001f), 0, 0.02) << name;
        EXPECT_NEAR(Evaluate(Ease(ease), 0.999f), 1, 0.02) << name;
    }
}

TEST(Curves, GoThroughTheirKeysAndWrap) {
    const char* const ramp = R"([[0, 0], [2, 4]])";
    struct Case {
        const char* json;
        float time, value;
    };
    // The ramp rises by 2 per unit of time. Looped, 4.5 is 0.5 into the third pass and gives 1;
    // with PingPong, 3.5 is 0.5 before the end of the way back and also gives 1. A pair of wraps
    // applies before and after the keys. With flat tangents a quarter of the way gives 0.15625 of
    // 4, which is 0.625.
    const Case cases[] = {
        {"[]", 1, 0},
        {"[[3, 7]]", 1, 7},
        {ramp, 0.5f, 1},
        {ramp, -1, 0},
        {ramp, 9, 4},
        {R"({"keys": [[0, 0], [2, 4]], "wrap": "Loop"})", 4.5f, 1},
        {R"({"keys": [[0, 0], [2, 4]], "wrap": "Loop"})", -0.5f, 3},
        {R"({"keys": [[0, 0], [2, 4]], "wrap": ["Clamp", "PingPong"]})", 3.5f, 1},
        {R"({"keys": [[0, 0], [2, 4]], "wrap": ["Clamp", "PingPong"]})", -3, 0},
        {"[[0, 0, 0, 0], [2, 4, 0, 0]]", 0.5f, 0.625f},
        {R"([[0, 1, 0, "Step"], [2, 4, 0, 0]])", 1.99f, 1},
        {"[[2, 0], [0, 0], [1, 1]]", 1, 1},          // in any order
        {"[[0, 0], [1, 1], [2, 0]]", 1.5f, 0.625f},  // flat at the top: the mean of both slopes
    };
    for (const auto& [json, time, value] : cases) {
        Shape shape, again;
        ASSERT_TRUE(FromJsonText(std::string(R"({"curve": )") + json + "}", shape));
        EXPECT_NEAR(shape.curve.Evaluate(time), value, 1e-5) << json << " at " << time;
        FromJsonText(ToJsonText(shape), again);
        EXPECT_NEAR(again.curve.Evaluate(time), value, 1e-5) << "written and read: " << json;
    }
}

TEST(Curves, AcceptNewKeysAtRunTime) {
    Curve curve = Curve::Linear(0, 0, 2, 2);
    EXPECT_EQ(curve.AddKey(1, 3), 1);
    EXPECT_EQ(curve.Evaluate(1), 3);
    EXPECT_EQ(curve.Keys()[1].inTangent, 1);  // between +3 and -1
    // A weight of -1 takes the slope on the left alone, which is 3, instead of the mean of 3 and
    // -1.
    curve.SmoothTangents(1, -1);
    EXPECT_EQ(curve.Keys()[1].inTangent, 3);
    EXPECT_EQ(curve.LastKeyTime(), 2);
}

TEST(Curves, LoadFromTheirOwnFiles) {
    TestEngine engine;
    Files::SetFolders(Files::PersistentFolder() + "/packaged", Files::PersistentFolder());
    Files::Write(Files::PackagedFolder() + "/ScriptableObjects/Fall.json",
                 R"({"type": "CurveAsset", "Curve": [[0, 0], [1, 3]]})");
    const auto fall = Load<CurveAsset>("ScriptableObjects/Fall");
    ASSERT_TRUE(fall);
    EXPECT_EQ(fall->curve.Evaluate(0.5f), 1.5f);
}

TEST(Gradients, MixNeighbouringColors) {
    Shape shape;
    // The last two digits are the alpha, and a colour without them is opaque. Halfway between the
    // keys, at 0.75, red has risen to 0.5 and alpha has fallen to 0.5; outside the keys the
    // nearest colour holds.
    FromJsonText(R"({"gradient": [[0.5, "#000000"], [1, "#FF000000"]]})", shape);
    EXPECT_EQ(shape.gradient.Evaluate(0), Color(0, 0, 0, 1));
    EXPECT_EQ(shape.gradient.Evaluate(0.75f), Color(0.5f, 0, 0, 0.5f));
    EXPECT_EQ(shape.gradient.Evaluate(2), Color(1, 0, 0, 0));
    EXPECT_EQ(ToJsonText(shape), R"({"curve":[],"gradient":[[0.5,"#000000FF"],[1.0,"#FF000000"]]})");
}

}  // namespace
