#include "app/text/TextUtils.h"

std::string TextUtils::ConvertToOrdinalNumberFormat(int number) {
    const int lastTwo = std::abs(number % 100), last = lastTwo % 10;
    const bool isTeen = lastTwo / 10 == 1;
    const char* const suffix = isTeen ? "th" : last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th";
    return std::to_string(number) + suffix;
}
