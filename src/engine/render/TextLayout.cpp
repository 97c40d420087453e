/*
 * Turns marked text into placed glyphs, line measures and a caret, with HarfBuzz for shaping and
 * ICU for text that runs from right to left. Set shapes the text once at full size, wraps it, and
 * if it may shrink, wraps it again at other widths to find a scale. SetLines then places the
 * chosen lines around the middle of the rectangle. Both work on one shared Shaper that holds the
 * result of the last Shape and Wrap, so Shape must come before Wrap, and Wrap before anything that
 * reads the lines.
 */
#include "engine/render/TextLayout.h"

#include <hb.h>
#include <unicode/ubidi.h>

#include "engine/render/Font.h"
#include "engine/render/FontFace.h"

namespace {

/// Characters that share font, size, script and direction; shaped at once.
struct Run {
    int first = 0, end = 0;          // characters
    size_t firstGlyph = 0, endGlyph = 0;
    const Font::Face* face = nullptr;  // none: characters that no font has
    float em = 0;
    hb_script_t script = HB_SCRIPT_COMMON;
    UBiDiLevel level = 0;            // odd: from right to left
};
struct ShapedGlyph {
    uint32_t index = 0;
    int character = 0;
    float advance = 0;
    Vec2 offset;
};
struct LineRange {
    int first = 0, end = 0;          // characters
    int visibleEnd = 0;              // without the blanks at which it was wrapped
};

bool IsBlank(uint32_t code) { return code == ' ' || code == 0x200B || code == 0x3000; }
bool IsPrivate(uint32_t code) { return code >= 0xE000 && code < 0xF900; }
bool IsIdeograph(uint32_t code) { return (code >= 0x2E80 && code < 0xA4D0) || (code >= 0xF900 && code < 0xFB00) || (code >= 0xFF00 && code < 0xFFF0) || (code >= 0x20000 && code < 0x40000); }
// A rough test that may say yes too often: a hit only makes Shape ask ICU for the real levels,
// while a paragraph without one stays at level 0.
bool MayRunLeft(uint32_t code) {
    return (code >= 0x590 && code < 0x900) || code == 0x200F || (code >= 0x202A && code <= 0x202E) || (code >= 0x2066 && code <= 0x2069) ||
           (code >= 0xFB1D && code < 0xFE00) || (code >= 0xFE70 && code < 0xFF00) || (code >= 0x10800 && code < 0x11000) || (code >= 0x1E800 && code < 0x1F000);
}
/// Accents, joiners and the like belong to the letter before.
bool IsAttached(uint32_t code) {
    if (code < 0x300) return false;
    if ((code >= 0x200B && code <= 0x200F) || (code >= 0x2028 && code <= 0x202E) || (code >= 0x2060 && code <= 0x206F) || (code >= 0xFE00 && code <= 0xFE0F)) return true;
    const auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), code);
    return category == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK || category == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
           category == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK;
}
// Setting bit 32 turns capitals into small letters, so 'A' (65) is tested as 97. Inherited and
// unknown scripts become common, which FindRuns lets join a run of any script.
hb_script_t ScriptOf(uint32_t code) {
    if (code < 0x80) return (code | 32) >= 'a' && (code | 32) <= 'z' ? HB_SCRIPT_LATIN : HB_SCRIPT_COMMON;
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), code);
    return script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN ? HB_SCRIPT_COMMON : script;
}

/// The steps from characters to glyphs and lines. One is used again and again, so that its lists keep their memory.
class Shaper {
public:
    std::vector<Run> runs;
    std::vector<ShapedGlyph> glyphs;
    std::vector<float> advances;      // by character
    std::vector<LineRange> lines;
    float widest = 0;                 // line, as last wrapped
    const MarkedText* text = nullptr;
    std::span<const Font* const> fonts;

    void Shape(const MarkedText& marked, std::span<const Font* const> fontOfSpan) {
        text = &marked;
        fonts = fontOfSpan;
        runs.clear();
        glyphs.clear();
        advances.assign(marked.codes.size(), 0);
        _paragraphs.clear();
        const int count = int(marked.codes.size());
        // Runs once even for empty text and once more after a final line break, so there is at
        // least one paragraph. The line break itself belongs to no run and keeps the advance 0.
        for (int first = 0;;) {
            int end = first;
            bool runsLeft = false;
            for (; end < count && marked.codes[size_t(end)] != '\n'; ++end) runsLeft |= MayRunLeft(marked.codes[size_t(end)]);
            _levels.clear();
            if (runsLeft) FindLevels(first, end);
            FindRuns(first, end);
            _paragraphs.push_back({first, end});
            if (end == count) break;
            first = end + 1;
        }
        for (Run& run : runs) ShapeRun(run);
    }

    /// No limit: `width` 0.
    void Wrap(float width) {
        lines.clear();
        widest = 0;
        for (const auto& [first, end] : _paragraphs) {
            int start = first, lastBreak = first;
            float reached = 0, upToBreak = 0;  // the line's length, up to here and to the last place it may end
            for (int i = first; i < end; ++i) {
                const uint32_t code = text->codes[size_t(i)];
                const float advance = advances[size_t(i)];
                // A blank may hang over the edge, and the first character of a line is taken
                // however wide it is, so no line stays empty here. The small tolerance keeps
                // rounding from breaking a line that just fits.
                if (width > 0 && reached + advance > width * 1.0001f && !IsBlank(code) && i > start) {
                    // With advances of 1 and a width of 8, "hello world" overflows at index 8. The
                    // last break is behind the blank, at 6, so the line takes 0 to 6 and the next
                    // begins there with 8 - 6 = 2 already reached.
                    if (lastBreak > start) {
                        AddLine(start, lastBreak, true);
                        start = lastBreak;
                        reached -= upToBreak;
                    }
                    if (reached + advance > width * 1.0001f && i > start) {  // a word longer than the line
                        AddLine(start, i, true);
                        start = i;
                        reached = 0;
                    }
                    lastBreak = start;
                    upToBreak = 0;
                }
                reached += advance;
                if (MayBreakBehind(i, end)) {
                    lastBreak = i + 1;
                    upToBreak = reached;
                }
            }
            AddLine(start, end, false);
        }
    }

    float WidthOf(int first, int end) const {
        float width = 0;
        for (int i = first; i < end; ++i) width += advances[size_t(i)];
        return width;
    }

    /// Ascent and descent of a line, by the largest letters in it.
    std::pair<float, float> HeightOf(const LineRange& line) const {
        float ascent = 0, descent = 0;
        const int count = int(text->codes.size());
        // A line without letters is as high as its line break.
        for (int i = line.first; i < std::max(line.end, line.first + 1); ++i) {
            // In empty text or after a final line break there is no character to ask, so the last
            // span counts. There must be at least one span.
            const size_t span = i < count ? text->spanOf[size_t(i)] : text->spans.size() - 1;
            if (i > line.first && span == text->spanOf[size_t(i - 1)]) continue;
            const float em = text->spans[span].size / 10;
            ascent = std::max(ascent, fonts[span]->Ascent() * em);
            descent = std::max(descent, fonts[span]->Descent() * em);
        }
        return {ascent, descent};
    }

    float HeightOfAll(float spacing) const {
        float height = 0, descentAbove = 0;
        for (const LineRange& line : lines) {
            const auto [ascent, descent] = HeightOf(line);
            // Must agree with the baseline step in SetLines. Three lines of ascent 3 and descent 1
            // with spacing 1.5 give 3 + 6 + 6, and the last descent makes it 16.
            height += &line == lines.data() ? ascent : (descentAbove + ascent) * spacing;
            descentAbove = descent;
        }
        return height + descentAbove;
    }

    /// Calls `place(run, glyph)` from left to right.
    template <class F> void VisitLine(const LineRange& line, F&& place) {
        _pieces.clear();
        UBiDiLevel levels = 0;
        for (const Run& run : runs)
            if (run.first < line.end && run.end > line.first) {
                _pieces.push_back(&run);
                levels |= run.level;
            }
        _pieceLevels.resize(_pieces.size());
        _order.resize(_pieces.size());
        for (size_t i = 0; i < _pieces.size(); ++i) {
            _pieceLevels[i] = _pieces[i]->level;
            _order[i] = int32_t(i);
        }
        // Levels 0, 1, 1, 0 give the order 0, 2, 1, 3. Within a piece nothing has to be turned,
        // since ShapeRun stores the glyphs from left to right. With all levels 0 the order is
        // right already.
        if (levels) ubidi_reorderVisual(_pieceLevels.data(), int32_t(_pieces.size()), _order.data());
        for (const int32_t piece : _order) {
            const Run& run = *_pieces[size_t(piece)];
            for (size_t i = run.firstGlyph; i < run.endGlyph; ++i)
                if (glyphs[i].character >= line.first && glyphs[i].character < line.end) place(run, glyphs[i]);
        }
    }

private:
    void FindLevels(int first, int end) {
        _utf16.clear();
        _unitOf.clear();
        for (int i = first; i < end; ++i) {
            const uint32_t code = text->codes[size_t(i)];
            _unitOf.push_back(int32_t(_utf16.size()));
            // 0xD7C0 is 0xD800 less the 0x40 that 0x10000 >> 10 gives. So 0x1F600 becomes 0xD7C0 +
            // 0x7D = 0xD83D, followed by 0xDC00 | 0x200 = 0xDE00.
            if (code >= 0x10000) _utf16 += char16_t(0xD7C0 + (code >> 10));
            _utf16 += char16_t(code >= 0x10000 ? 0xDC00 | (code & 0x3FF) : code);
        }
        UErrorCode error = U_ZERO_ERROR;
        static UBiDi* const bidi = ubidi_open();
        ubidi_setPara(bidi, _utf16.data(), int32_t(_utf16.size()), UBIDI_DEFAULT_LTR, nullptr, &error);
        const UBiDiLevel* const levels = U_SUCCESS(error) ? ubidi_getLevels(bidi, &error) : nullptr;
        // After a failure _levels stays empty, which FindRuns takes as level 0 for the whole
        // paragraph.
        if (!levels || U_FAILURE(error)) return;
        for (const int32_t unit : _unitOf) _levels.push_back(levels[unit]);
    }

    void FindRuns(int first, int end) {
        for (int i = first; i < end; ++i) {
            const uint32_t code = text->codes[size_t(i)];
            const size_t span = text->spanOf[size_t(i)];
            const Font& font = *fonts[span];
            // Null at the start of a paragraph, so that no run reaches across a line break.
            Run* const before = i > first ? &runs.back() : nullptr;
            // Different spans can share a font. Comparing the fonts keeps their letters in one
            // run, so that HarfBuzz can still kern or join them across the border.
            const bool sameFont = before && (text->spanOf[size_t(i - 1)] == span || fonts[text->spanOf[size_t(i - 1)]] == &font);
            const UBiDiLevel level = _levels.empty() ? UBiDiLevel(0) : _levels[size_t(i - first)];

            const Font::Face* face = nullptr;
            // Stays with the face before, even if that is a fallback. A lookup of its own could
            // split the run, and an accent could then not be placed on its letter.
            if (sameFont && before->face && (IsBlank(code) || IsAttached(code))) face = before->face;
            else if (IsAttached(code)) face = &font.Faces().front();
            else if (!IsPrivate(code)) face = font.FaceFor(code);
            if (face && !face->Get()) face = nullptr;

            const float em = text->spans[span].size / 10;
            const hb_script_t script = ScriptOf(code);
            // Common characters such as digits go with any script. In "1a" the run begins as
            // common and becomes Latin with the letter, while two different real scripts part.
            const bool sameScript = before && (script == HB_SCRIPT_COMMON || before->script == HB_SCRIPT_COMMON || script == before->script);
            if (before && face == before->face && em == before->em && level == before->level && sameScript) {
                before->end = i + 1;
                if (before->script == HB_SCRIPT_COMMON) before->script = script;
            } else {
                runs.push_back({.first = i, .end = i + 1, .face = face, .em = em, .script = script, .level = level});
            }
        }
    }

    void ShapeRun(Run& run) {
        run.firstGlyph = glyphs.size();
        if (!run.face) {
            // Emoji are private characters: the place where a set of sprites would join in.
            for (int i = run.first; i < run.end; ++i) {
                advances[size_t(i)] = run.em * (IsPrivate(text->codes[size_t(i)]) ? 1.f : 0.5f);
                glyphs.push_back({.character = i, .advance = advances[size_t(i)]});
            }
            // HarfBuzz returns a run from right to left in visual order, so the glyphs made here
            // have to be turned to match.
            if (run.level & 1) std::reverse(glyphs.begin() + long(run.firstGlyph), glyphs.end());
            run.endGlyph = glyphs.size();
            return;
        }
        static hb_buffer_t* const buffer = hb_buffer_create();
        hb_buffer_clear_contents(buffer);
        // HarfBuzz gets the whole text plus the range of the run. It can thus take the neighbours
        // into account, and the clusters come back as indexes into the whole text, as `advances`
        // needs them.
        hb_buffer_add_codepoints(buffer, text->codes.data(), int(text->codes.size()), unsigned(run.first), run.end - run.first);
        hb_buffer_set_direction(buffer, run.level & 1 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer, run.script);
        FontFace& face = *run.face->Get();
        hb_shape(face.Handle(), buffer, nullptr, 0);

        unsigned count = 0;
        const hb_glyph_info_t* const infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* const positions = hb_buffer_get_glyph_positions(buffer, &count);
        // Positions are in font units: with an em of 3.6 and 1000 units per em, an advance of 500
        // becomes 1.8.
        const float em = run.em * run.face->scale, unit = em / face.UnitsPerEm(), spacing = em * run.face->spacing;
        for (unsigned i = 0; i < count; ++i) {
            const int character = int(infos[i].cluster);
            const float advance = float(positions[i].x_advance) * unit;
            glyphs.push_back({infos[i].codepoint, character, advance == 0 ? 0 : advance + spacing, Vec2(float(positions[i].x_offset), float(positions[i].y_offset)) * unit});
            // Added up, since one character can give several glyphs. If three letters become one
            // ligature, the first gets the whole advance and the others stay at 0, so the sum over
            // all three is still right.
            advances[size_t(character)] += glyphs.back().advance;
        }
        run.endGlyph = glyphs.size();
    }

    bool MayBreakBehind(int i, int end) const {
        // The end of the paragraph counts as a blank. Attached characters hold on to what is
        // before them, unless that is a blank. A hyphen allows a break only before a letter:
        // "well-known" may part, "-5" stays whole.
        const uint32_t code = text->codes[size_t(i)], next = i + 1 < end ? text->codes[size_t(i + 1)] : ' ';
        if (IsBlank(code)) return true;
        if (IsAttached(next)) return false;
        return IsIdeograph(code) || IsIdeograph(next) || (code == '-' && ScriptOf(next) != HB_SCRIPT_COMMON);
    }

    void AddLine(int first, int end, bool isWrapped) {
        // Only a wrapped line loses its last blanks; those at the end of a paragraph still count
        // towards the width.
        int visibleEnd = end;
        while (isWrapped && visibleEnd > first && IsBlank(text->codes[size_t(visibleEnd - 1)])) --visibleEnd;
        lines.push_back({first, end, visibleEnd});
        widest = std::max(widest, WidthOf(first, visibleEnd));
    }

    std::vector<std::pair<int, int>> _paragraphs;
    std::vector<UBiDiLevel> _levels, _pieceLevels;
    std::u16string _utf16;
    std::vector<int32_t> _unitOf, _order;
    std::vector<const Run*> _pieces;
};

Shaper& SharedShaper() {
    // Not destroyed at exit. It keeps a pointer to the caller's text and a view of the fonts,
    // which must live until SetLines is done, and two threads must not use it at once.
    static auto* const shaper = new Shaper();
    return *shaper;
}

}  // namespace

void TextLayout::Set(const MarkedText& text, std::span<const Font* const> fonts, const Settings& settings) {
    Shaper& shaper = SharedShaper();
    shaper.Shape(text, fonts);
    shaper.Wrap(0);
    preferredWidth = shaper.widest;

    const float width = settings.wordWrap ? settings.size.x : 0;
    if (width > 0 && preferredWidth > width) shaper.Wrap(width);
    float height = shaper.HeightOfAll(settings.lineSpacing);
    preferredHeight = height;

    const auto share = [&] {  // what fits of the size that was asked for
        float fits = 1;
        if (settings.size.x > 0 && shaper.widest > 0) fits = std::min(fits, settings.size.x / shaper.widest);
        if (settings.size.y > 0 && height > 0) fits = std::min(fits, settings.size.y / height);
        return fits;
    };
    float scale = 1;
    if (settings.smallestSize > 0 && settings.smallestSize < settings.fontSize && share() < 1) {
        const float smallest = settings.smallestSize / settings.fontSize;
        if (width <= 0) {
            // Without wrapping, all shrinks evenly, so one division is enough: a width of 20 in a
            // size of 10 gives 0.5, or `smallest` if that is more.
            scale = std::max(share(), smallest);
        } else {  // smaller letters give other lines
            float tooLarge = 1;
            scale = smallest;
            // Eight halvings narrow the scale to 1/256 of the first interval. Instead of smaller
            // letters, a larger width is tried: scale 0.5 in a width of 100 means full letters in
            // 200. `scale` is the largest that has fitted, or else the smallest allowed. Wrap lets
            // a line exceed the width by a factor of 1.0001, so the comparison needs its 0.9999.
            for (int i = 0; i < 8; ++i) {
                const float middle = (scale + tooLarge) / 2;
                shaper.Wrap(width / middle);
                height = shaper.HeightOfAll(settings.lineSpacing);
                (share() >= middle * 0.9999f ? scale : tooLarge) = middle;
            }
            // The last try may have been one that did not fit, so the lines are made again for the
            // final scale.
            shaper.Wrap(width / scale);
            height = shaper.HeightOfAll(settings.lineSpacing);
        }
    }
    SetLines(height * scale, scale, settings);
}

void TextLayout::SetLines(float height, float scale, const Settings& settings) {
    Shaper& shaper = SharedShaper();
    glyphs.clear();
    glyphs.reserve(shaper.glyphs.size());
    lines.clear();
    lines.reserve(shaper.lines.size());

    float top = 0;
    // The middle of the rectangle is 0 and y grows upwards. Text of height 6 in a size of 10 has
    // its top at 5, 3 or 1.
    if (settings.anchor == TextAnchor::Top) top = settings.size.y / 2;
    else if (settings.anchor == TextAnchor::Middle) top = height / 2;
    else if (settings.anchor == TextAnchor::Bottom) top = height - settings.size.y / 2;

    for (const LineRange& range : shaper.lines) {
        auto [ascent, descent] = shaper.HeightOf(range);
        Text::Line line{.firstCharacter = range.first, .characterCount = range.end - range.first, .ascent = ascent * scale, .descent = descent * scale};
        line.width = shaper.WidthOf(range.first, range.visibleEnd) * scale;
        if (!lines.empty()) line.baseline = lines.back().baseline - (lines.back().descent + line.ascent) * settings.lineSpacing;
        else line.baseline = settings.anchor == TextAnchor::Baseline ? 0 : top - line.ascent;

        Vec2 pen(-line.width / 2, line.baseline);
        if (settings.alignment == TextAlignment::Left) pen.x = -settings.size.x / 2;
        else if (settings.alignment == TextAlignment::Right) pen.x = settings.size.x / 2 - line.width;
        // Each line overwrites the caret, so the last one decides. An empty line leaves it where
        // the line starts.
        caret = pen;
        shaper.VisitLine({range.first, range.visibleEnd, range.visibleEnd}, [&](const Run& run, const ShapedGlyph& glyph) {
            // Characters without a face draw nothing but still move the pen. The count of lines is
            // the index of this one, which is added after the visit.
            if (run.face) glyphs.push_back({run.face->Get(), glyph.index, glyph.character, int(lines.size()), run.em * run.face->scale * scale, pen + glyph.offset * scale});
            const float start = pen.x;
            pen.x += glyph.advance * scale;
            // Text that runs from right to left ends at the left side of its last glyph.
            if (glyph.character + 1 == range.end) caret.x = run.level & 1 ? start : pen.x;
        });
        lines.push_back(line);
    }
}
