/*
 * Clears the counts, then loads the level's limits; if a goal type is listed twice, the last
 * amount wins.
 */
#include "board/goals/GoalTypeCountService.h"

#include "protocol/level/LevelData.pb.h"

void GoalTypeCountService::Initialize(const Data::Level::LevelData& levelData) {
    _goalTypeCounts.clear();
    _incomingGoalTypeCounts.clear();
    _countOfRules.clear();
    for (const auto& rule : levelData.countofdata()) _countOfRules[rule.goaltype()] = rule.amount();
}
