#pragma once

#include <span>
#include <vector>

#include "engine/text/Text.h"
#include "engine/text/TextMarkup.h"

class Font;
class FontFace;
class TextShaper;

/// Lays text out in lines. Needs only font files, no graphics, so sizes are the same everywhere.
class TextLayout {
public:
    struct Settings {
        Vec2 size;
        float fontSize = 4, smallestSize = 0, lineSpacing = 1;
        TextAlignment alignment = TextAlignment::Center;
        TextAnchor anchor = TextAnchor::Middle;
        bool wordWrap = false, balancedLines = false;
        bool operator==(const Settings&) const = default;
    };
    /// In the order they are seen, from left to right.
    struct Glyph {
        FontFace* face = nullptr;
        uint32_t index = 0;
        int character = 0;
        int line = 0;
        float em = 0;  // in units
        Vec2 pen;      // on the baseline
    };

    /// An emoji: a private-use character, which is drawn as a sprite.
    struct Picture {
        uint32_t code = 0;
        Vec2 center;
        float size = 0;  // in units
    };

    std::vector<Glyph> glyphs;
    std::vector<Picture> pictures;
    std::vector<Text::Line> lines;
    float preferredWidth = 0, preferredHeight = 0;
    Vec2 caret;  // behind the last character

    /// `fonts` by span of the text; none may be null.
    void Set(const MarkedText& text, std::span<const Font* const> fonts, const Settings& settings);

private:
    void Place(const MarkedText& text, TextShaper& shaper, float scale, const Settings& settings);
};
