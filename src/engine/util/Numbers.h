#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

/// Conversions between numbers and strings, independent of the locale.

/// Stops at the ends of the range. For sums of numbers from outside, computed with 64 bits.
constexpr int ClampToInt(int64_t number) {
    return int(std::clamp<int64_t>(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

/// Rounds halves to even: 0.5 becomes 0, 1.5 and 2.5 become 2. Clamps to the range of the result.
int64_t RoundToEven(double number);

/// The fewest digits that read back as the same number: "0.1", "3", "1E+20".
std::string NumberText(double number);
std::string NumberText(float number);

/// Returns false and leaves `value` unchanged unless the whole string is a number in range. Surrounding spaces and a
/// plus sign are allowed.
bool ParseNumber(std::string_view text, int& value);
bool ParseNumber(std::string_view text, int64_t& value);
bool ParseNumber(std::string_view text, float& value);
bool ParseNumber(std::string_view text, double& value);
