#pragma once

#include <string>
#include <string_view>
#include <vector>

class TextUtils {
public:
    /// "1st", "22nd", "113th"
    static std::string ConvertToOrdinalNumberFormat(int number);
    /// Returns views into `text`. Empty parts are kept, so there is always at least one.
    static std::vector<std::string_view> Split(std::string_view text, char separator);
};
