#pragma once

#include <string>
#include <vector>

#include "app/log/LogTag.h"

/// Reads "10-2" as the value 10, twice.
class RepeatedTargetParserUtil {
public:
    /// Both as long as what was read; zeros where an entry is no such pair.
    struct RepeatedTargets {
        std::vector<int> values, repeatCounts;
    };
    /// Throws `std::invalid_argument` when a part is no whole number.
    static RepeatedTargets ParseRepeatedTarget(const std::vector<std::string>& parseableString, LogTag tag,
                                               const std::string& parseFailMessage,
                                               const std::string& levelDataCreatedMessage);
};
