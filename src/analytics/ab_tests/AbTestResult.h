#pragma once

#include <optional>
#include <string>
#include <vector>

#include "analytics/ab_tests/AbTestCondition.h"

class Json;

/// One test that the A/B service has assigned to the player. The fields are named after the keys of its reply.
struct AbTestResult {
    struct Variant {
        std::string variant_id, variant_name;
        std::string file_url = {};
        std::optional<std::string> file_content = {};
    };

    static AbTestResult FromJson(const Json& json);
    Json ToJson() const;

    /// The first `Discard` decides; otherwise any `Save` does. Throws if a condition is malformed.
    ConditionResult GetResultStatus(const AbTestPlayer& player) const;
    /// Throws unless `abtest_id` is a decimal number.
    int Id() const;

    std::string abtest_id, abtest_name;
    std::optional<Variant> variant;
    std::vector<AbTestCondition> conditions = {};
    std::optional<std::vector<std::string>> test_types = {};  // only the first one counts
};
