#pragma once

#include <string>

#include "engine/core/Describe.h"
#include "engine/util/Version.h"

/// Enter the test now, keep it for later, or never enter it.
NAMED_ENUM(ConditionResult, Process, Save, Discard);

/// What conditions are compared with.
struct AbTestPlayer {
    static AbTestPlayer Current();

    std::string platform;
    Version version;
    int level = 0;
    int stars = 0;
};

/// "platform" takes a list such as "Android,IOS". "version", "level" and "star" take a value after one of the operators
/// <, = and >, where = may be left out. Any other name discards the test.
struct AbTestCondition {
    /// Throws if the value is empty, or is no version where one is needed.
    ConditionResult IsConditionMet(const AbTestPlayer& player) const;

    std::string condition_name, condition_value;
};
