#pragma once

#include "items/specials/SpecialItem.h"

/// What special items have in common that exist only to go off: their launch sets them off, nothing else does.
template <class Base> class LaunchedCombo : public Base {
protected:
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override {
        return executeBy.ExecuteType == ExecuteType::ComboLaunch && Base::IsExecutionConditionsMet(executeBy);
    }
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy&) override { return false; }
};
