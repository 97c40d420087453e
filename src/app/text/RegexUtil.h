#pragma once

#include <string>

/// Cleans what players type.
class RegexUtil {
public:
    /// Removes markup, comments, repeated spaces and leading spaces.
    static std::string TrimTags(std::string text);
    /// Removes characters that the fonts for names and team texts lack. An accented letter only loses its accent,
    /// a letter with a stroke its stroke.
    static std::string TrimUnavailableCharacters(const std::string& text);
};
