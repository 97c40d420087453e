#pragma once

#include <string>

class Text;

class TextFitHelper {
public:
    /// Cuts letters from the end, and puts a dot there, until the text fits the renderer's rectangle.
    static void FitTextToWidth(Text& renderer, const std::string& text);
};
