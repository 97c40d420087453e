#pragma once

#include <hb.h>

#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/text/Font.h"
#include "engine/text/TextMarkup.h"
#include "engine/util/Math.h"

class Sprite;

/// Turns characters into glyphs and breaks them into lines. Reuse one instance to avoid allocations.
class TextShaper {
public:
    /// Characters that share font, size, script and direction; shaped at once.
    struct Run {
        int first = 0, end = 0;  // characters
        size_t firstGlyph = 0, endGlyph = 0;
        const Font::Face* face = nullptr;  // null for emoji, and for blanks that no font has
        float em = 0;
        hb_script_t script = HB_SCRIPT_COMMON;
        uint8_t level = 0;  // odd: from right to left
    };
    struct Glyph {
        uint32_t index = 0;
        int character = 0;
        float advance = 0;
        Vec2 offset;
    };
    struct Line {
        int first = 0, end = 0;                // characters
        int visibleFirst = 0, visibleEnd = 0;  // without the blanks beside a line break that take no room
    };
    struct Breaking {
        float width = 0;          // 0 is no limit
        bool isCentered = false;  // blanks on both sides of any line break take no room
        bool isBalanced = false;  // makes the lines of a paragraph about equally long, without adding one
    };

    /// Emoji are private-use characters.
    static bool IsPrivate(uint32_t code) { return code >= 0xE000 && code <= 0xF8FF; }
    /// Returns null if there is no picture for the character.
    static Asset<Sprite> EmojiOf(uint32_t code);

    void Shape(const MarkedText& text, std::span<const Font* const> fontOfSpan);
    /// Afterwards `Lines` and `Widest` tell the result.
    void Wrap(const Breaking& breaking);

    const std::vector<Line>& Lines() const { return _lines; }
    float Widest() const { return _widest; }
    size_t GlyphCount() const { return _glyphs.size(); }
    float WidthOf(const Line& line) const;
    /// Ascent and descent, by the largest letters in the line.
    std::pair<float, float> HeightOf(const Line& line) const;
    float HeightOfAll(float spacing) const;

    /// Calls `place(run, glyph)` from left to right.
    template <class F> void VisitLine(const Line& line, F&& place) {
        for (const Run* const run : InSeenOrder(line))
            for (size_t i = run->firstGlyph; i < run->endGlyph; ++i)
                if (_glyphs[i].character >= line.visibleFirst && _glyphs[i].character < line.visibleEnd)
                    place(*run, _glyphs[i]);
    }

private:
    void FindLevels(int first, int end);
    void FindRuns(int first, int end);
    const Font::Face* FaceOf(int character, const Run* before) const;
    void ShapeRun(Run& run);
    void LeaveRoom(Run& run);
    void WrapParagraph(int first, int end, float width);
    void BalanceParagraph(int first, int end, float width, size_t firstLine);
    bool MayBreakBehind(int character, int end) const;
    void AddLine(int first, int end, bool isWrapped);
    void TrimLineBreaks();
    const std::vector<const Run*>& InSeenOrder(const Line& line);

    const MarkedText* _text = nullptr;
    std::span<const Font* const> _fonts;
    std::vector<std::pair<int, int>> _paragraphs;
    std::vector<Run> _runs;
    std::vector<Glyph> _glyphs;
    std::vector<float> _advances;  // by character
    std::vector<Line> _lines;
    float _widest = 0;

    std::vector<uint8_t> _levels, _runLevels;
    std::u16string _utf16;
    std::vector<int> _unitOf, _order;
    std::vector<const Run*> _seen;
};
