#pragma once

#include <limits>

#include "app/scopes/ServiceScope.h"

class GoalDisplay;
namespace Data::Level {
class LevelData;
}

/// Options for counting an item towards its goal.
struct GoalCollect {
    bool delayed = false;  // the item flies to the display and reports its arrival
    bool particle = true;  // the display plays its hit effect
};

/// Tracks what is left to collect in this attempt. Items lower their goal when they are collected; for a delayed item
/// the displayed number changes only when it reaches the display. Modes without goals use a subclass.
class LevelGoalService : public LevelSessionScoped<LevelGoalService> {
public:
    static constexpr float Infinity = std::numeric_limits<float>::infinity();
    /// The target position returned for a goal that the level doesn't have.
    static constexpr Vec3 InvalidGoalTargetPosition{Infinity, Infinity, Infinity};

    /// Created by the level's strategy on first use.
    static LevelGoalService& Instance();

    struct LevelGoal {
        int GoalType;
        int InitialAmount;
        int Amount;
        int DelayedCollectCount;  // items already counted but still flying to the display
        Ref<::GoalDisplay> GoalDisplay;
        std::string GoalName;

        std::string ToString() const;
        void UpdateDisplay() const;
    };
    virtual void Initialize(const Data::Level::LevelData& levelData);
    void Destroy() override;

    virtual int GetGoalCount(int goalType);
    int GetInitialGoalCount(int goalType);
    virtual void IncreaseGoal(int goalType);
    /// False when the level lacks the goal.
    virtual bool TryDecreaseGoal(int goalType, GoalCollect collect = {});
    /// Returns whether the item was counted. One beyond the goal's amount is not.
    /// Completing the last goal locks the input, so an item that also raises a goal must do that first.
    virtual bool DecreaseGoal(int goalType, GoalCollect collect = {});
    /// A delayed item has arrived. Call it only for one that was counted.
    virtual void DecreaseDelayedCollectCount(int goalType, bool playParticle = true);

    // These two don't warn about a missing goal, since they are called for every item that is hit or targeted.
    virtual bool DoesGoalExist(int goalType) const { return FindGoal(goalType) != nullptr; }
    virtual bool IsGoalAvailable(int goalType) const;
    virtual bool IsGoalsCompleted() const;
    /// With `includeDelayed`, returns false while the goal's items are still flying.
    virtual bool IsGoalCompleted(int goalType, bool includeDelayed);
    virtual Vec3 GetGoalDisplayPosition(int goalType);
    virtual void CompleteGoals() {}
    /// Logs a warning and returns null if the level lacks the goal.
    virtual const LevelGoal* TryGetLevelGoal(int goalType);
    const std::vector<LevelGoal>& Goals() const { return _levelGoals; }

    /// Adds one to the number on the coin display.
    void IncreaseCoinDisplay();

protected:
    const LevelGoal* FindGoal(int goalType) const;
    LevelGoal* FindToChange(int goalType);

private:
    std::vector<LevelGoal> _levelGoals;  // in the order of the level file
};

/// For modes without goals: nothing is ever complete.
class DisabledLevelGoalService final : public LevelGoalService {
public:
    void Initialize(const Data::Level::LevelData&) override {}
    void Destroy() override {}
    int GetGoalCount(int) override { return 0; }
    void IncreaseGoal(int) override {}
    bool TryDecreaseGoal(int, GoalCollect) override { return true; }
    bool DecreaseGoal(int, GoalCollect) override { return false; }
    void DecreaseDelayedCollectCount(int, bool) override {}
    bool DoesGoalExist(int) const override { return false; }
    bool IsGoalAvailable(int) const override { return false; }
    bool IsGoalsCompleted() const override { return false; }
    bool IsGoalCompleted(int, bool) override { return false; }
    Vec3 GetGoalDisplayPosition(int) override { return {}; }
    const LevelGoal* TryGetLevelGoal(int) override { return nullptr; }
};
