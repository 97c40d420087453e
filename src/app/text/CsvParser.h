#pragma once

#include <string>
#include <string_view>
#include <vector>

/// One line of fields with commas between them. A field after a comma may stand in quotes; the first one can't.
class CsvParser {
public:
    class Tokens : public std::vector<std::string> {
    public:
        /// Returns an empty string if the index is out of range.
        const std::string& operator[](size_t index) const;
    };
    static Tokens Parse(std::string_view text);
};
