#pragma once

#include <optional>
#include <string>
#include <vector>

/// One test that the A/B service has assigned to the player. The fields are named after the keys of its reply.
struct AbTestResult {
    struct Variant {
        std::string variant_id, variant_name;
        std::string file_url = {};
        std::optional<std::string> file_content = {};
    };

    std::string abtest_id, abtest_name;
    std::optional<Variant> variant;
};
