#pragma once

#include <span>

class Text;

class TextSizeUtil {
public:
    /// Returns the height of the rendered glyphs.
    static float GetHeight(const Text& text);
    /// Returns the distance from the top of the highest text to the bottom of the lowest. Needs at least one text.
    static float GetTotalHeight(std::span<Text* const> texts);
};
