#pragma once

#include <span>

class Text;

class TextSizeUtil {
public:
    /// Of what is drawn.
    static float GetHeight(const Text& text);
    /// From the top of the highest to the foot of the lowest. At least one.
    static float GetTotalHeight(std::span<Text* const> texts);
};
