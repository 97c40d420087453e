#pragma once

#include <string>
#include <vector>

#include "app/log/LogTag.h"

/// Reads "10-2" as the value 10, twice.
class RepeatedTargetParserUtil {
public:
    /// Both lists are as long as the input, with zeros for entries that are not such a pair.
    struct RepeatedTargets {
        std::vector<int> values, repeatCounts;
    };
    /// Throws `std::invalid_argument` if a part is not an integer.
    static RepeatedTargets ParseRepeatedTarget(const std::vector<std::string>& parseableString, LogTag tag,
                                               const std::string& parseFailMessage,
                                               const std::string& levelDataCreatedMessage);
};
