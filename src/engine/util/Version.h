#pragma once

#include <compare>
#include <string>
#include <string_view>

/// "1.34.2". A part that is not given counts as lower than 0: 1.34 comes before 1.34.0.
struct Version {
    int major = 0, minor = 0, build = -1, revision = -1;

    auto operator<=>(const Version&) const = default;
    std::string ToText() const;

    /// Parses two to four integers separated by dots. Returns false for anything else.
    static bool Parse(std::string_view text, Version& version);
};
