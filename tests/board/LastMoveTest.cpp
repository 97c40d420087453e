/*
 * Checks how the end of a level is decided from its moves, its goals and the locks of
 * StateService. One test taps away the last move and watches the level until it is over; the other
 * drives LevelGoalService by hand through delayed, surplus and reopened goals.
 */
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelMoveService.h"

/// A level whose last move meets its goals is won at once; one whose last move does not is over only when nothing moves
/// any more.
TEST(LastMove, DecidesTheLevel) {
    struct Case {
        int goal;
        bool isWon;
    };
    for (const auto& [goal, isWon] : {Case{2, true}, {3, false}}) {
        // The tap removes the two reds at the bottom: enough for a goal of 2, one short of a goal
        // of 3.
        TestLevel level("g/b/r/r", {.moves = 1, .goals = {{GoalType::RedCubeGoal, goal}}, .shuffles = true});
        level.Tap(0, 0);
        EXPECT_TRUE(StateService::Instance().InputLock.IsLocked());
        EXPECT_EQ(level.IsOver(), isWon);
        ASSERT_TRUE(level.Engine().StepUntil([&] { return level.IsOver(); }, 5));
        EXPECT_EQ(StateService::Instance().LevelWinFlowStarted, isWon);
        // A win is declared while g and b are still falling, a loss after they have landed.
        EXPECT_EQ(StateService::Instance().FallExist, isWon);
        if (isWon) continue;
        EXPECT_EQ(StateService::Instance().LogicLock.Count(), 0);
        EXPECT_EQ(StateService::Instance().MainLoopLock.Count(), 1);  // offered once
    }
}

TEST(Goals, AreMetWhenNothingIsLeftToCollect) {
    TestLevel level("r", {.goals = {{GoalType::RedCubeGoal, 1}, {GoalType::BirdGoal, 1}}});  // which holds the win lock
    LevelGoalService& goals = LevelGoalService::Instance();
    const LockCounter& input = StateService::Instance().InputLock;
    // A delayed decrease lowers the count at once but remembers a collect in flight, which the
    // second argument of IsGoalCompleted takes into account.
    goals.DecreaseGoal(GoalType::RedCubeGoal, {.delayed = true});
    EXPECT_TRUE(goals.IsGoalCompleted(GoalType::RedCubeGoal, false));
    EXPECT_FALSE(goals.IsGoalCompleted(GoalType::RedCubeGoal, true));  // it is still flying
    goals.DecreaseDelayedCollectCount(GoalType::RedCubeGoal);
    EXPECT_TRUE(goals.IsGoalCompleted(GoalType::RedCubeGoal, true));
    // One more decrease at zero leaves the count at 0 instead of making it negative.
    goals.DecreaseGoal(GoalType::RedCubeGoal);
    EXPECT_EQ(goals.GetGoalCount(GoalType::RedCubeGoal), 0);

    goals.DecreaseGoal(GoalType::BirdGoal);
    EXPECT_TRUE(goals.IsGoalsCompleted());
    EXPECT_FALSE(input.IsLocked());
    // Reopening the goal makes the next decrease complete it again, this time with the win lock
    // released, so that input gets locked.
    goals.IncreaseGoal(GoalType::BirdGoal);
    StateService::Instance().WinLock.Decrease();
    goals.DecreaseGoal(GoalType::BirdGoal);
    EXPECT_TRUE(input.IsLocked());
    level.Step();
    EXPECT_TRUE(level.IsOver());
}
