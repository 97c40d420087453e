#pragma once

#include <string>

/// Cleans what players type.
class RegexUtil {
public:
    /// Takes out markup, comments, doubled blanks and blanks at the start.
    static std::string TrimTags(std::string text);
    /// Takes out what the fonts of names and team texts don't have. Compare lengths to tell the player.
    static std::string TrimUnavailableCharacters(const std::string& text);
};
