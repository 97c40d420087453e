#pragma once

#include <limits>

#include "app/scopes/ServiceScope.h"

class GoalDisplay;
namespace Data::Level {
class LevelData;
}

/// How an item leaves its goal.
struct GoalCollect {
    bool delayed = false;  // it flies to the display and reports its arrival
    bool particle = true;  // the display answers
};

/// What is still to collect in this attempt. Items lower their goal when they are taken; a delayed one changes the
/// number shown only when it has flown to its display. A mode without goals supplies a subclass.
class LevelGoalService : public LevelSessionScoped<LevelGoalService> {
public:
    static constexpr float Infinity = std::numeric_limits<float>::infinity();
    /// Where the display of a goal lies that the level does not have.
    static constexpr Vec3 InvalidGoalTargetPosition{Infinity, Infinity, Infinity};

    /// The level's strategy makes it on first use.
    static LevelGoalService& Instance();

    struct LevelGoal {
        int GoalType;
        int InitialAmount;
        int Amount;
        int DelayedCollectCount;  // counted off, and still flying to the display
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
    /// Completing the last goal refuses further taps, so an item that also raises a goal does that first.
    virtual void DecreaseGoal(int goalType, GoalCollect collect = {});
    /// A delayed item has arrived.
    virtual void DecreaseDelayedCollectCount(int goalType, bool playParticle = true);

    // These two are asked about every item that is hit or aimed at, so they don't warn.
    virtual bool DoesGoalExist(int goalType) const { return FindGoal(goalType) != nullptr; }
    virtual bool IsGoalAvailable(int goalType) const;
    virtual bool IsGoalsCompleted() const;
    /// With `includeDelayed`, not while items of it are in flight.
    virtual bool IsGoalCompleted(int goalType, bool includeDelayed);
    virtual Vec3 GetGoalDisplayPosition(int goalType);
    virtual void CompleteGoals() {}
    /// None, with a warning, when the level lacks the goal.
    virtual const LevelGoal* TryGetLevelGoal(int goalType);
    const std::vector<LevelGoal>& Goals() const { return _levelGoals; }

    /// A coin arrived by itself: the number on the coin display goes up by one.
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
    void DecreaseGoal(int, GoalCollect) override {}
    void DecreaseDelayedCollectCount(int, bool) override {}
    bool DoesGoalExist(int) const override { return false; }
    bool IsGoalAvailable(int) const override { return false; }
    bool IsGoalsCompleted() const override { return false; }
    bool IsGoalCompleted(int, bool) override { return false; }
    Vec3 GetGoalDisplayPosition(int) override { return {}; }
    const LevelGoal* TryGetLevelGoal(int) override { return nullptr; }
};
