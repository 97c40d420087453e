#pragma once

#include "level/ui/top/CollectDisplay.h"

class Text;
namespace Data::Level {
class GoalData;
}

/// One goal in the top panel: its icon and how many are still to collect, a check mark in the end.
class GoalDisplay final : public CollectDisplay {
public:
    static constexpr float GoalDisplayScale = 0.725f;

    static void Describe(Description<GoalDisplay>& d);
    GoalDisplay() : CollectDisplay(GoalDisplayScale) {}

    Ref<Text> AmountText;

    /// Called at the start of every attempt.
    void Initialize(const Data::Level::GoalData& goalData);
    void UpdateAmount(int amount);
    void StartFadeOutAnimation(float duration);

    void OnDestroy() override;

private:
    bool ShouldPlayCheckAnimation() const;
    Routine PlayCheckAnimation();

    int _goalType = 0;
    bool _isGoalCheckPlayed = false;
    RoutineHandle _checkRoutine;
    Sequence _goalFadeOutSequence;
};
