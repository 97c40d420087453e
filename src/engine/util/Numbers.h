#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Numbers and their texts, the same in every country.

/// To the nearest whole number, halves to the even one: 0.5 becomes 0, 1.5 and 2.5 become 2. Beyond the range: its end.
int64_t RoundToEven(double number);

/// The fewest digits that read back as the same number: "0.1", "3", "1E+20".
std::string NumberText(double number);
std::string NumberText(float number);

/// False, and `value` as it was, unless the whole text is a number in range. Blanks around it and a plus sign are
/// allowed.
bool ParseNumber(std::string_view text, int& value);
bool ParseNumber(std::string_view text, int64_t& value);
bool ParseNumber(std::string_view text, float& value);
bool ParseNumber(std::string_view text, double& value);
