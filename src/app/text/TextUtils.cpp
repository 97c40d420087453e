/*
 * Formats ordinals and splits text without copying it.
 */
#include "app/text/TextUtils.h"

std::string TextUtils::ConvertToOrdinalNumberFormat(int number) {
    // Takes the remainder before `abs`, which would overflow for the lowest int. For 113 this
    // gives 13, a teen, so "th" and not "rd".
    const int lastTwo = std::abs(number % 100), last = lastTwo % 10;
    const bool isTeen = lastTwo / 10 == 1;
    const char* const suffix = isTeen ? "th" : last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th";
    return std::to_string(number) + suffix;
}

std::vector<std::string_view> TextUtils::Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    // The rest after the last separator, empty for "a,".
    parts.push_back(text);
    return parts;
}
