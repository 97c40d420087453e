#pragma once

#include "items/specials/SpecialItem.h"

/// Base of combo items, which are triggered by their launch and by nothing else.
template <class Base> class LaunchedCombo : public Base {
protected:
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override {
        return executeBy.ExecuteType == ExecuteType::ComboLaunch && Base::IsExecutionConditionsMet(executeBy);
    }
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy&) override { return false; }
};
