/*
 * Checks the mathematics of movement: easing functions, sampled Bezier curves, a follower that
 * walks along way points, a loop added to a path, and a routine that moves an object along a
 * curve. Apart from the last, the tests work on plain values and need no engine. The expected
 * numbers can be worked out by hand from the inputs.
 */
#include "app/curves/BezierFunctions.h"
#include "app/curves/BezierUtils.h"
#include "app/curves/TimeBasedBezierCurve.h"
#include "engine/test/TestEngine.h"

TEST(EaseFunctions, RunFromZeroToOne) {
    // Counts through the enum's values, so they must be consecutive from Linear to BounceInOut.
    // The tolerance of 0.0005 is just wide enough for Elastic::InOut, which starts at -0.000488.
    for (int i = int(EaseType::Linear); i <= int(EaseType::BounceInOut); ++i) {
        const EaseType type{i};
        SCOPED_TRACE(i);
        const EasingFunction ease = EaseUtil::GetEaseFunction(type);
        EXPECT_NEAR(ease(0), 0, 0.0005f);
        EXPECT_NEAR(ease(1), 1, 0.0005f);
    }
    EXPECT_THROW(EaseUtil::GetEaseFunction(EaseType{31}), std::out_of_range);

    using F = EaseFunctions;
    struct Case {
        float (*ease)(float);
        float k, value;
    };
    // Cubic::Out at 0.5, for example, is 1 - 0.5 * 0.5 * 0.5 = 0.875. The negative values are
    // intended, as Back and Elastic swing below the start. Bounce::Out touches 1 for the first
    // time at 1 / 2.75.
    for (const auto& [ease, k, value] : {Case{F::Quadratic::InOut, 0.25f, 0.125f},
                                         {F::Cubic::Out, 0.5f, 0.875f},
                                         {F::Quartic::InOut, 0.75f, 0.96875f},
                                         {F::Quintic::In, 0.5f, 0.03125f},
                                         {F::Sinusoidal::In, 0.5f, 0.292893f},
                                         {F::Exponential::Out, 0.5f, 0.96875f},
                                         {F::Circular::InOut, 0.25f, 0.0669873f},
                                         {F::Elastic::In, 0.4f, -0.015625f},
                                         {F::Elastic::InOut, 0, -0.000488281f},
                                         {F::Elastic::InOut, 0.3f, 0.03125f},
                                         {F::Elastic::Out, 0.1f, 1},
                                         {F::Back::In, 0.42f, -0.1f},
                                         {F::Back::InOut, 0.25f, -0.0996811f},
                                         {F::Bounce::Out, 1 / 2.75f, 1},
                                         {F::Bounce::Out, 0.5f, 0.765625f},
                                         {F::Bounce::InOut, 0.75f, 0.8828125f}})
        EXPECT_NEAR(ease(k), value, 0.0002f) << k << " to " << value;
}

TEST(BezierCurves, AreSampledShortOfTheirEnd) {
    const std::vector<Vec3> points = BezierFunctions::GetBezierPoints({0, 0, 7}, {0.5f, 1, 7}, {1, 0, 8}, 5);
    ASSERT_EQ(points.size(), 5u);
    EXPECT_EQ(points[0], Vec3(0, 0, 7));
    EXPECT_EQ(points[4], Vec3(1, 0, 8));
    // The step is 1/5 for five points, not 1/4, so the samples stop at 0.6 and the last point is
    // the end itself. With t = 0.2 the point is (0.2, 2 * 0.2 * 0.8) = (0.2, 0.32). The points
    // between have z = 0, whereas the first and last keep their own z.
    for (int i = 1; i < 4; ++i)
        EXPECT_NEAR(Distance(points[size_t(i)], Vec3(0.2f * float(i), 2 * 0.2f * float(i) * (1 - 0.2f * float(i)), 0)),
                    0, 0.0001f);
    EXPECT_EQ(BezierFunctions::GetBezierPoints({}, {1, 1, 0}, {2, 1, 0}, {3, 0, 0}, 2).size(), 2u);
}

TEST(PathFollower, CrossesWayPointsAndEnds) {
    // The parts are 1, 1 and 3 long, 5 in all. A move of 2.5 ends 0.5 into the last part, and
    // LastMoveVector holds only that piece. The next 4 exceed the remaining 2.5 by 1.5, which
    // becomes the overflow, while the total stops at 5.
    PathFollower follower({{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {1, 4, 0}});
    follower.Speed = 1;
    EXPECT_FALSE(follower.Update(2.5f));
    EXPECT_EQ(follower.CurrentPosition(), Vec3(1, 1.5f, 0));
    EXPECT_EQ(follower.LastMoveVector, Vec3(0, 0.5f, 0));
    EXPECT_TRUE(follower.Update(4));
    EXPECT_EQ(follower.CurrentPosition(), Vec3(1, 4, 0));
    EXPECT_FLOAT_EQ(follower.OverFlowDistance, 1.5f);
    EXPECT_FLOAT_EQ(follower.TotalMovedDistance, 5);
}

TEST(PathFollower, TakesItsSpeedFromTheLastPeriodThatFits) {
    PathFollower follower({{0, 0, 0}, {100, 0, 0}});
    // The first period goes by distance: halfway from 0 to 4 the speed is halfway from 2 to 6. The
    // other two go by time and change with each update.
    follower.SpeedDistancePeriods.push_back(std::make_shared<SpeedDistancePeriod>(0.0f, 4.0f, 2.0f, 6.0f));
    follower.SpeedDistancePeriods.push_back(std::make_shared<AcceleratedDistancePeriod>(4.0f, 10.0f, 1.0f, 2.0f, 4.0f));
    follower.SpeedDistancePeriods.push_back(
        std::make_shared<NegativeAcceleratedDistancePeriod>(10.0f, 100.0f, 5.0f, 10.0f, 3.0f));
    struct Case {
        float distance, speed;
    };
    // The order of the cases matters, because the accelerated periods remember their speed. At 4
    // and at 10 two periods fit and the later one counts. With updates of 0.1 seconds the second
    // period gives 1 + 0.2 = 1.2 and then 1.4, and the third gives 5 - 1 = 4 and then 3.
    for (const auto& [distance, speed] : {Case{0, 2}, {2, 4}, {4, 1.2f}, {5, 1.4f}, {10, 4}, {10.5f, 3}}) {
        follower.TotalMovedDistance = distance;
        follower.Update(0.1f);
        EXPECT_FLOAT_EQ(follower.Speed, speed) << distance;
    }
}

TEST(BezierUtils, PutsALoopIntoAPath) {
    SteppedBezierCurve curve({{0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {3, 0, 0}, {4, 0, 0}, {5, 0, 0}});
    // The twelve new points go in at index 3, so the old point 3 moves to index 15 and the last
    // one to 17. The loop has a radius of 1 around (4, 0, 0), and three of its twelve steps make
    // the quarter turn to index 6.
    EXPECT_FLOAT_EQ(BezierUtils::AddLoopToWayPoints(curve, 1, 3, 12), 2);
    ASSERT_EQ(curve.WayPoints.size(), 18u);
    EXPECT_NEAR(Distance(curve.WayPoints[3], Vec3(3, 0, 0)), 0, 0.0001f);
    EXPECT_EQ(curve.WayPoints[15], Vec3(3, 0, 0));
    EXPECT_NEAR(Distance(curve.WayPoints[6], Vec3(4, -1, 0)), 0, 0.0001f);  // clockwise: below the way and ahead first
    EXPECT_EQ(curve.WayPoints[17], Vec3(5, 0, 0));
}

TEST(MoveToCurve, MovesAnObjectToTheTarget) {
    TestEngine engine;
    RoutineRunner runner;
    SceneObject* const marker = CreateObject("Marker");
    using Move = TimeBasedBezierCurveExtensions;
    runner.StartRoutine(Move::MoveToCurve(marker, {1, 2, 0}, {2, 0, 0}, 1, EaseFunctions::Sinusoidal::InOut));
    // Halfway in time this easing is also halfway along the curve, where y is 2 * 0.5 * 0.5 * 2 =
    // 1. The later 0.55 seconds go slightly past the end, and the object must then be exactly on
    // the target.
    engine.StepSeconds(0.5f);
    EXPECT_NEAR(marker->Position().x, 1, 0.05f);
    EXPECT_NEAR(marker->Position().y, 1, 0.05f);
    engine.StepSeconds(0.55f);
    EXPECT_EQ(marker->Position(), Vec3(2, 0, 0));
    // With a duration of zero the object is at the target as soon as the routine starts, without
    // an engine step, and no easing function has to be given. Both routines have ended by then, so
    // the runner holds none.
    runner.StartRoutine(Move::MoveToCurve(marker, {1, 2, 0}, {5, 5, 1}, 0, {}));
    EXPECT_EQ(marker->Position(), Vec3(5, 5, 1));
    EXPECT_EQ(runner.Count(), 0u);
}
