#pragma once

#include <functional>
#include <memory>

class TutorialCondition {
public:
    virtual ~TutorialCondition() = default;
    /// Returns true if its tutorial may start now.
    virtual bool CheckTriggerCondition() const = 0;
};

struct TutorialConditionPair {
    std::shared_ptr<TutorialCondition> Condition;
    std::function<void()> StartTutorial;
};
