#pragma once

#include <string>

class TextUtils {
public:
    /// "1st", "22nd", "113th"
    static std::string ConvertToOrdinalNumberFormat(int number);
};
