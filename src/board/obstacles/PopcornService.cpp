/*
 * Bursts the listed popcorn once its goal is complete, and compares the hits expected from plane
 * missiles with the goal's count.
 */
#include "board/obstacles/PopcornService.h"

#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "items/obstacles/generators/PopcornItem.h"

void PopcornService::AddToPopcornList(PopcornItem& item) { _popcornItems.emplace_back(&item); }

void PopcornService::TryExecuteAll() {
    if (!LevelGoalService::Instance().IsGoalCompleted(GoalType::PopcornGoal, false)) return;
    for (size_t i = 0; i < _popcornItems.size(); ++i)  // each of them calls this method again
        if (_popcornItems[i]) _popcornItems[i]->TryExecute(ExecuteBy(ExecuteType::Self, ExecuteClass::Automated));
}

bool PopcornService::PlaneMachineHitCheck() const {
    // With a count of 3, 3 expected hits are enough and 2 are not.
    return PopcornItemHit >= LevelGoalService::Instance().GetGoalCount(GoalType::PopcornGoal);
}
