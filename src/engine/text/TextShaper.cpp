/*
 * Turns marked text into positioned glyphs with HarfBuzz and breaks it into lines. `Shape` cuts
 * the text into paragraphs at line feeds, splits those into runs of equal font face, size, script
 * and direction, and shapes each run, which also adds up an advance for each character. `Wrap`
 * works from these advances alone, so it can be repeated with another width without shaping again,
 * but it needs a `Shape` before it. Measuring and `VisitLine` then read the runs, glyphs and lines
 * kept in the members. The text and the fonts are referenced, not copied, and must outlive these
 * calls.
 */
#include "engine/text/TextShaper.h"

#include <unicode/ubidi.h>
#include <unicode/uchar.h>

#include <numeric>

#include "engine/render/Sprite.h"
#include "engine/text/FontFace.h"

namespace {

struct Range {
    uint32_t first, last;
};
template <size_t N> bool IsIn(const Range (&ranges)[N], uint32_t code) {
    return std::ranges::any_of(ranges, [&](const Range& range) { return code >= range.first && code <= range.last; });
}

// The no-break space is not among these, so no line breaks behind it on its account.
bool IsBlank(uint32_t code) { return code == ' ' || code == 0x200B || code == 0x3000; }

/// Chinese and Japanese lines may break after any character.
bool IsIdeograph(uint32_t code) {
    static constexpr Range ranges[] = {{0x2E80, 0xA4CF}, {0xF900, 0xFAFF}, {0xFF00, 0xFFEF}, {0x20000, 0x3FFFF}};
    return code >= 0x2E80 && IsIn(ranges, code);
}

// Decides only whether a paragraph goes through the bidi algorithm. A character listed needlessly
// costs time; one left out would leave its paragraph in writing order.
bool MayRunLeft(uint32_t code) {
    static constexpr Range ranges[] = {{0x590, 0x8FF},   {0x200F, 0x200F}, {0x202A, 0x202E},   {0x2066, 0x2069},
                                       {0xFB1D, 0xFDFF}, {0xFE70, 0xFEFF}, {0x10800, 0x10FFF}, {0x1E800, 0x1EFFF}};
    return code >= 0x590 && IsIn(ranges, code);
}

/// Accents, joiners and the like belong to the letter before.
bool IsAttached(uint32_t code) {
    // Nothing below 0x300 counts as attached, not even the soft hyphen, which Unicode calls
    // ignorable.
    return code >= 0x300 && ((U_GET_GC_MASK(code) & U_GC_M_MASK) ||
                             u_hasBinaryProperty(UChar32(code), UCHAR_DEFAULT_IGNORABLE_CODE_POINT));
}

/// Other spaces, line breaks and control characters.
bool IsInvisible(uint32_t code) { return U_GET_GC_MASK(code) & (U_GC_Z_MASK | U_GC_CC_MASK | U_GC_CF_MASK); }

hb_script_t ScriptOf(uint32_t code) {
    // Setting bit 32 turns ASCII capitals into small letters. Digits and punctuation are common to
    // all scripts, so they don't split a run.
    if (code < 0x80) return (code | 32) >= 'a' && (code | 32) <= 'z' ? HB_SCRIPT_LATIN : HB_SCRIPT_COMMON;
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), code);
    // Accents inherit the script of their letter. As common characters they stay in its run.
    return script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN ? HB_SCRIPT_COMMON : script;
}

/// Players pile up accents until they cover the lines above and below. Lengths are in ems from the baseline; no word of
/// a living language needs more room.
bool IsTooFarFromLine(const Rect& glyph, float raisedBy) {
    constexpr float highest = 1.3f, lowest = -0.8f;
    return raisedBy + glyph.max.y > highest || raisedBy + glyph.min.y < lowest;
}

}  // namespace

// The file name is the code in decimal: U+E000 is "Sprites/Emoji/57344".
Asset<Sprite> TextShaper::EmojiOf(uint32_t code) { return Load<Sprite>("Sprites/Emoji/" + std::to_string(code)); }

// ---- glyphs ----

void TextShaper::Shape(const MarkedText& text, std::span<const Font* const> fontOfSpan) {
    // Kept for `Wrap` and the measuring methods, which look up characters and spans again.
    _text = &text;
    _fonts = fontOfSpan;
    _runs.clear();
    _glyphs.clear();
    _paragraphs.clear();
    _advances.assign(text.codes.size(), 0);
    const int count = int(text.codes.size());
    // "a\nb" gives the paragraphs [0, 1) and [2, 3); the line feed belongs to neither. A text that
    // ends in a line feed gets an empty last paragraph, and an empty text has one as well.
    for (int first = 0, end = 0;; first = end + 1) {
        bool runsLeft = false;
        for (end = first; end < count && text.codes[size_t(end)] != '\n'; ++end)
            runsLeft |= MayRunLeft(text.codes[size_t(end)]);
        // `FindRuns` takes empty levels as left to right throughout, so those of the paragraph
        // before must go.
        _levels.clear();
        if (runsLeft) FindLevels(first, end);
        FindRuns(first, end);
        _paragraphs.emplace_back(first, end);
        if (end == count) break;
    }
    for (Run& run : _runs) ShapeRun(run);
}

// ICU reads UTF-16, where a character may take two units, so `_unitOf` remembers the first unit of
// each character to bring the levels back to characters.
void TextShaper::FindLevels(int first, int end) {
    _utf16.clear();
    _unitOf.clear();
    for (int i = first; i < end; ++i) {
        const uint32_t code = _text->codes[size_t(i)];
        _unitOf.push_back(int(_utf16.size()));
        // 0xD7C0 is 0xD800 less 0x10000 >> 10. U+1F600 becomes 0xD83D here and 0xDE00 below.
        if (code >= 0x10000) _utf16 += char16_t(0xD7C0 + (code >> 10));
        _utf16 += char16_t(code >= 0x10000 ? 0xDC00 | (code & 0x3FF) : code);
    }
    static UBiDi* const bidi = ubidi_open();
    UErrorCode error = U_ZERO_ERROR;
    // The first character with a strong direction sets that of the paragraph; without one it runs
    // from left to right.
    ubidi_setPara(bidi, _utf16.data(), int32_t(_utf16.size()), UBIDI_DEFAULT_LTR, nullptr, &error);
    const UBiDiLevel* const levels = U_SUCCESS(error) ? ubidi_getLevels(bidi, &error) : nullptr;
    // `_levels` stays empty, and the paragraph is set from left to right.
    if (!levels || U_FAILURE(error)) return;
    for (const int unit : _unitOf) _levels.push_back(levels[unit]);
}

void TextShaper::FindRuns(int first, int end) {
    for (int i = first; i < end; ++i) {
        // Null at the start of a paragraph, so that no run reaches across a line break.
        Run* const before = i > first ? &_runs.back() : nullptr;
        const hb_script_t script = ScriptOf(_text->codes[size_t(i)]);
        const Run run{.first = i,
                      .end = i + 1,
                      .face = FaceOf(i, before),
                      .em = _text->spans[_text->spanOf[size_t(i)]].size / 10,
                      .script = script,
                      .level = _levels.empty() ? uint8_t(0) : _levels[size_t(i - first)]};
        // Common characters join either neighbour: "(abc" is a single run.
        const bool sameScript =
            before && (script == before->script || script == HB_SCRIPT_COMMON || before->script == HB_SCRIPT_COMMON);
        if (sameScript && run.face == before->face && run.em == before->em && run.level == before->level) {
            before->end = run.end;
            // The run takes the first real script it meets. If it stayed common, letters of a
            // second script could join it too.
            if (before->script == HB_SCRIPT_COMMON) before->script = script;
        } else {
            _runs.push_back(run);
        }
    }
}

// Null sends the character to `LeaveRoom` instead of HarfBuzz. `before` is the run that the
// character may join, or null at the start of a paragraph.
const Font::Face* TextShaper::FaceOf(int character, const Run* before) const {
    const uint32_t code = _text->codes[size_t(character)];
    const Font* const font = _fonts[_text->spanOf[size_t(character)]];
    if (IsPrivate(code)) {
        // A private character without a picture goes on to the box at the end.
        if (EmojiOf(code)) return nullptr;
    } else if (IsBlank(code) || IsAttached(code)) {
        // An accent must share the face of its letter to be placed on it, and a blank need not
        // split the run. Behind an emoji there is no face to share, so the main one is used.
        if (before && before->face && _fonts[_text->spanOf[size_t(character - 1)]] == font) return before->face;
        const Font::Face& main = font->MainFace();
        return main.Get() ? &main : nullptr;
    } else if (const Font::Face* const face = font->FaceFor(code); face || IsInvisible(code)) {
        // Null for an invisible character that no face has: it gets room but no box.
        return face;
    }
    return font->FaceFor(U'□');  // no font has the character, and this one draws a box for it
}

void TextShaper::ShapeRun(Run& run) {
    if (!run.face) return LeaveRoom(run);
    static hb_buffer_t* const buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    // Each character keeps its own width: a line must be able to break within a long cluster.
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_CHARACTERS);
    // HarfBuzz gets the whole text and the part to shape. Letters at the run's edges can thus join
    // to their neighbours outside, and clusters are indices into the whole text.
    hb_buffer_add_codepoints(buffer, _text->codes.data(), int(_text->codes.size()), unsigned(run.first),
                             run.end - run.first);
    unsigned count = 0;
    // Before shaping, `codepoint` is still a character; afterwards it is a glyph index. Replacing
    // it here keeps the cluster, so the glyph still belongs to the character as written.
    for (const auto& [code, drawn] : run.face->drawnAs) {
        hb_glyph_info_t* const characters = hb_buffer_get_glyph_infos(buffer, &count);
        for (unsigned i = 0; i < count; ++i)
            if (characters[i].codepoint == code) characters[i].codepoint = drawn;
    }
    // Clearing the buffer also reset direction and script. For right to left, HarfBuzz returns the
    // glyphs in the order seen, leftmost first.
    hb_buffer_set_direction(buffer, run.level & 1 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, run.script);
    FontFace& face = *run.face->Get();
    hb_shape(face.Handle(), buffer, nullptr, 0);

    const hb_glyph_info_t* const infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* const positions = hb_buffer_get_glyph_positions(buffer, &count);
    // Font units to text units: with an em of 2, a scale of 1 and 1000 units per em, an advance of
    // 500 becomes 1.
    const float em = run.em * run.face->scale, unit = em / face.UnitsPerEm();
    run.firstGlyph = _glyphs.size();
    for (unsigned i = 0; i < count; ++i) {
        const bool isMissing = infos[i].codepoint == 0;
        if (isMissing && IsAttached(_text->codes[infos[i].cluster])) continue;  // no box on top of the letter
        const hb_glyph_position_t& position = positions[i];
        // Letter spacing after a glyph without advance, such as an accent, would widen the gap
        // behind its letter a second time.
        const float advance = float(position.x_advance) * unit, spacing = advance == 0 ? 0 : em * run.face->spacing;
        const Vec2 offset = Vec2(float(position.x_offset), float(position.y_offset)) * unit;
        // Only glyphs that were moved up or down are measured. The offset is divided by the em
        // because the limits are in ems.
        if (offset.y != 0 && IsTooFarFromLine(face.Measured(infos[i].codepoint).box, offset.y / em)) continue;
        _glyphs.push_back(
            {infos[i].codepoint, int(infos[i].cluster), advance + spacing, offset + run.face->offset * em});
        // Several glyphs of one character add up. A character that got no glyph of its own keeps
        // 0, as the second one of a ligature does.
        _advances[size_t(infos[i].cluster)] += advance + spacing;
    }
    run.endGlyph = _glyphs.size();
}

/// For emoji, whose sprites the layout places, and for blanks that no font has.
void TextShaper::LeaveRoom(Run& run) {
    run.firstGlyph = _glyphs.size();
    for (int i = run.first; i < run.end; ++i) {
        // With an em of 2, an emoji takes 2.4 and a blank 1.
        _advances[size_t(i)] = run.em * (IsPrivate(_text->codes[size_t(i)]) ? 1.2f : 0.5f);
        _glyphs.push_back({.character = i, .advance = _advances[size_t(i)]});
    }
    // Matches the order in which HarfBuzz returns such runs, since `VisitLine` goes through the
    // glyphs forwards.
    if (run.level & 1) std::reverse(_glyphs.begin() + long(run.firstGlyph), _glyphs.end());
    run.endGlyph = _glyphs.size();
}

// ---- lines ----

void TextShaper::Wrap(const Breaking& breaking) {
    _lines.clear();
    for (const auto& [first, end] : _paragraphs) {
        const size_t firstLine = _lines.size();
        WrapParagraph(first, end, breaking.width);
        if (breaking.isBalanced) BalanceParagraph(first, end, breaking.width, firstLine);
    }
    // Must come before measuring, because `WidthOf` counts visible characters only.
    if (breaking.isCentered) TrimLineBreaks();
    _widest = 0;
    for (const Line& line : _lines) _widest = std::max(_widest, WidthOf(line));
}

// Fills each line as far as it goes. With a width of 10, letters of 2 and a blank of 1, "abc def"
// reaches 7 behind the blank and 11 at the "e". The line ends behind the blank, and the next
// starts with the 2 of the "d".
void TextShaper::WrapParagraph(int first, int end, float width) {
    // Leaves room for rounding errors in the sum, so that a text still fits into its own measured
    // width.
    const float limit = width * 1.0001f;
    int start = first, lastBreak = first;
    float reached = 0, upToBreak = 0;  // the line's width so far, and up to the last possible break
    for (int i = first; i < end; ++i) {
        const float advance = _advances[size_t(i)];
        // `i > start` gives each wrapped line at least one character, even one wider than the
        // line. Otherwise wrapping would not advance.
        const auto isTooLong = [&] { return width > 0 && reached + advance > limit && i > start; };
        // A blank may hang over the limit; `AddLine` hides it if the line is wrapped there.
        if (isTooLong() && !IsBlank(_text->codes[size_t(i)])) {
            if (lastBreak > start) {
                AddLine(start, lastBreak, true);
                start = lastBreak;
                reached -= upToBreak;
            }
            // Asked again, since `start` and `reached` may have changed: the word may fit on a
            // line of its own.
            if (isTooLong()) {  // a word longer than the line
                // Steps back from an accent to its letter so that both move down together, but
                // leaves at least one character in the line.
                int letter = i;
                while (letter > start + 1 && IsAttached(_text->codes[size_t(letter)])) --letter;
                AddLine(start, letter, true);
                start = letter;
                // The characters from `letter` up to `i` have moved to the new line and count
                // there.
                reached = std::accumulate(_advances.begin() + letter, _advances.begin() + i, 0.f);
            }
            lastBreak = start;
        }
        reached += advance;
        if (MayBreakBehind(i, end)) {
            lastBreak = i + 1;
            upToBreak = reached;
        }
    }
    // The rest becomes a line even if it is empty, and keeps its blanks at the end visible.
    AddLine(start, end, false);
}

/// Looks for the narrowest width that needs no further line and breaks no word.
void TextShaper::BalanceParagraph(int first, int end, float width, size_t firstLine) {
    const size_t count = _lines.size() - firstLine;
    // Also the way out for a width of 0, which never wraps.
    if (count < 2) return;
    const auto wrapAgain = [&](float narrower) {
        _lines.resize(firstLine);
        WrapParagraph(first, end, narrower);
    };
    // The end of the paragraph is no broken word, whatever stands there.
    const auto breaksWord = [&](const Line& line) { return line.end < end && !MayBreakBehind(line.end - 1, end); };
    // Halves the range eight times, down to a 256th of the width: for 100 it tries 50, then 25 or
    // 75, and ends within 0.4. `fits` is either the full width or one that passed the test.
    float tooNarrow = 0, fits = width;
    for (int i = 0; i < 8; ++i) {
        const float middle = (tooNarrow + fits) / 2;
        wrapAgain(middle);
        const bool isAsGood = _lines.size() - firstLine == count &&
                              std::none_of(_lines.begin() + long(firstLine), _lines.end(), breaksWord);
        (isAsGood ? fits : tooNarrow) = middle;
    }
    // The last width tried may have failed, and its lines are still in `_lines`.
    wrapAgain(fits);
}

bool TextShaper::MayBreakBehind(int character, int end) const {
    const uint32_t code = _text->codes[size_t(character)],
                   next = character + 1 < end ? _text->codes[size_t(character + 1)] : ' ';
    // Comes first, so a blank allows a break even if an accent follows.
    if (IsBlank(code)) return true;
    if (IsAttached(next)) return false;
    // A hyphen allows a break in "well-known" but not in "-5", since digits are common characters.
    return IsIdeograph(code) || IsIdeograph(next) || (code == '-' && ScriptOf(next) != HB_SCRIPT_COMMON);
}

void TextShaper::AddLine(int first, int end, bool isWrapped) {
    // Hidden blanks still belong to the line: a wrapped "abc " has an `end` of 4 and a
    // `visibleEnd` of 3.
    int visibleEnd = end;
    while (isWrapped && visibleEnd > first && IsBlank(_text->codes[size_t(visibleEnd - 1)])) --visibleEnd;
    _lines.push_back({first, end, first, visibleEnd});
}

/// Blanks at the start and end of the whole text still count: a caret stands behind them.
void TextShaper::TrimLineBreaks() {
    for (size_t i = 0; i < _lines.size(); ++i) {
        Line& line = _lines[i];
        const auto isBlank = [&](int character) { return IsBlank(_text->codes[size_t(character)]); };
        // This runs first, so a line of nothing but blanks between two others is already empty
        // when the next loop looks at it.
        if (i + 1 < _lines.size())
            while (line.visibleEnd > line.first && isBlank(line.visibleEnd - 1)) --line.visibleEnd;
        if (i > 0)
            while (line.visibleFirst < line.visibleEnd && isBlank(line.visibleFirst)) ++line.visibleFirst;
    }
}

float TextShaper::WidthOf(const Line& line) const {
    float width = 0;
    for (int i = line.visibleFirst; i < line.visibleEnd; ++i) width += _advances[size_t(i)];
    return width;
}

std::pair<float, float> TextShaper::HeightOf(const Line& line) const {
    float ascent = 0, descent = 0;
    const size_t count = _text->codes.size();
    for (int i = line.first; i < std::max(line.end, line.first + 1);
         ++i) {  // an empty line is as high as its line break
        // An empty line at the end of the text has no character to look at and takes the last
        // span, so the text needs at least one.
        const size_t span = size_t(i) < count ? _text->spanOf[size_t(i)] : _text->spans.size() - 1;
        // Neighbours of the same span have the same height.
        if (i > line.first && span == _text->spanOf[size_t(i - 1)]) continue;
        const float em = _text->spans[span].size / 10;
        ascent = std::max(ascent, _fonts[span]->Ascent() * em);
        descent = std::max(descent, _fonts[span]->Descent() * em);
    }
    return {ascent, descent};
}

float TextShaper::HeightOfAll(float spacing) const {
    float height = 0, descentAbove = 0;
    for (const Line& line : _lines) {
        const auto [ascent, descent] = HeightOf(line);
        // Spacing scales the distance between baselines, not the room above the first or below the
        // last line. Two lines with ascent 8, descent 2 and spacing 1.5 are 8 + 15 + 2 = 25 high.
        height += &line == _lines.data() ? ascent : (descentAbove + ascent) * spacing;
        descentAbove = descent;
    }
    return height + descentAbove;
}

// The result is a member that the next call overwrites, and its pointers last until the next
// `Shape`.
const std::vector<const TextShaper::Run*>& TextShaper::InSeenOrder(const Line& line) {
    _seen.clear();
    _runLevels.clear();
    bool runsLeft = false;
    for (const Run& run : _runs) {
        // A wrapped run belongs to several lines; `VisitLine` picks the glyphs of the one asked
        // for.
        if (run.first >= line.end || run.end <= line.first) continue;
        _seen.push_back(&run);
        _runLevels.push_back(run.level);
        runsLeft |= run.level != 0;
    }
    if (!runsLeft) return _seen;
    // A copy, because `_seen` is overwritten while it is read.
    const std::vector<const Run*> written = _seen;
    _order.resize(written.size());
    // `_order` tells which run stands at each place from the left: levels 0, 1, 1, 0 give 0, 2, 1,
    // 3.
    ubidi_reorderVisual(_runLevels.data(), int32_t(written.size()), _order.data());
    for (size_t i = 0; i < written.size(); ++i) _seen[i] = written[size_t(_order[i])];
    return _seen;
}
