#pragma once

#include <unordered_map>

#include "app/scopes/ServiceScope.h"

namespace Data::Level {
class LevelData;
}

/// How many items of each goal type are on the board, and how many of them random fills may keep there at once.
class GoalTypeCountService final : public LevelSessionScoped<GoalTypeCountService> {
public:
    void Initialize(const Data::Level::LevelData& levelData);

    void IncreaseGoalType(int goalType) { ++_goalTypeCounts[goalType]; }
    void DecreaseGoalType(int goalType) { --_goalTypeCounts[goalType]; }
    // Counts an item that is being collected but has not been removed yet.
    void IncreaseIncomingGoalType(int goalType) { ++_incomingGoalTypeCounts[goalType]; }
    void DecreaseIncomingGoalType(int goalType) { --_incomingGoalTypeCounts[goalType]; }

    int GetGoalTypeAmount(int goalType) const {
        return Count(_goalTypeCounts, goalType) - GetIncomingGoalTypeAmount(goalType);
    }
    int GetIncomingGoalTypeAmount(int goalType) const { return Count(_incomingGoalTypeCounts, goalType); }
    /// Returns 0 if the level has no rule for the goal.
    int GetCountOfRuleAmount(int goalType) const { return Count(_countOfRules, goalType); }
    bool IsGoalTypeAvailable(int goalType) const {
        return GetGoalTypeAmount(goalType) < GetCountOfRuleAmount(goalType);
    }

private:
    using Counts = std::unordered_map<int, int>;
    static int Count(const Counts& counts, int goalType) {
        const auto found = counts.find(goalType);
        return found == counts.end() ? 0 : found->second;
    }
    Counts _goalTypeCounts, _incomingGoalTypeCounts, _countOfRules;
};
