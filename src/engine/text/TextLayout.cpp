/*
 * Shapes a text once, breaks it into lines as often as needed, then writes glyphs, emoji and lines
 * at their positions in a rectangle centred on the origin. The shaper's measures stay at the full
 * font size; shrinking is a scale applied when the glyphs are placed. The shaper keeps its line
 * breaks between steps, so the last call of `Wrap` decides what gets placed.
 */
#include "engine/text/TextLayout.h"

#include "engine/text/TextShaper.h"

static void Wrap(TextShaper& shaper, float width, const TextLayout::Settings& settings) {
    shaper.Wrap({.width = width,
                 .isCentered = settings.alignment == TextAlignment::Center,
                 .isBalanced = settings.balancedLines});
}

/// Returns the largest scale, from `smallest` to 1, at which the text fits, and leaves it wrapped for that scale.
static float FittingScale(TextShaper& shaper, float smallest, const TextLayout::Settings& settings) {
    // Judges the present lines by the tighter direction; a size of 0 sets no limit. Text 20 wide
    // in 10 and 4 high in 3 gives min(0.5, 0.75) = 0.5.
    const auto fitting = [&] {
        const float height = shaper.HeightOfAll(settings.lineSpacing);
        float share = 1;
        if (settings.size.x > 0 && shaper.Widest() > 0) share = std::min(share, settings.size.x / shaper.Widest());
        if (settings.size.y > 0 && height > 0) share = std::min(share, settings.size.y / height);
        return share;
    };
    const float atOnce = fitting();
    // Without wrapping, the line breaks stay the same at any size, so one measurement is enough.
    if (atOnce >= 1 || !settings.wordWrap || settings.size.x <= 0) return std::max(atOnce, smallest);

    float fits = smallest, tooLarge = 1;  // a smaller size wraps differently
    for (int i = 0; i < 8; ++i) {
        const float middle = (fits + tooLarge) / 2;
        // At scale 0.5 a rectangle 10 wide holds lines measured as 20. A line that fills it gives
        // back just about `middle`, hence the small tolerance below.
        Wrap(shaper, settings.size.x / middle, settings);
        (fitting() >= middle * 0.9999f ? fits : tooLarge) = middle;
    }
    // The last try may have been too large, so the lines are made again for the scale returned.
    Wrap(shaper, settings.size.x / fits, settings);
    return fits;
}

void TextLayout::Set(const MarkedText& text, std::span<const Font* const> fonts, const Settings& settings) {
    // Shared by all layouts, so two must not run at the same time.
    static auto* const shaper = new TextShaper();
    shaper->Shape(text, fonts);
    Wrap(*shaper, 0, settings);
    preferredWidth = shaper->Widest();
    if (settings.wordWrap && settings.size.x > 0 && preferredWidth > settings.size.x)
        Wrap(*shaper, settings.size.x, settings);
    preferredHeight = shaper->HeightOfAll(settings.lineSpacing);

    // Keeps the smallest scale above 0 and below 1, which the divisions by it rely on: 2 of 4
    // gives 0.5.
    const bool mayShrink = settings.smallestSize > 0 && settings.smallestSize < settings.fontSize;
    Place(text, *shaper, mayShrink ? FittingScale(*shaper, settings.smallestSize / settings.fontSize, settings) : 1,
          settings);
}

void TextLayout::Place(const MarkedText& text, TextShaper& shaper, float scale, const Settings& settings) {
    pictures.clear();
    glyphs.clear();
    glyphs.reserve(shaper.GlyphCount());
    lines.clear();
    lines.reserve(shaper.Lines().size());

    const float height = shaper.HeightOfAll(settings.lineSpacing) * scale;
    // For text 3 high in a height of 10, the top edge lies at 5, 1.5 or -2. With `Baseline` the
    // first baseline stays at 0.
    float top = 0;
    if (settings.anchor == TextAnchor::Top)
        top = settings.size.y / 2;
    else if (settings.anchor == TextAnchor::Middle)
        top = height / 2;
    else if (settings.anchor == TextAnchor::Bottom)
        top = height - settings.size.y / 2;

    for (const TextShaper::Line& range : shaper.Lines()) {
        const auto [ascent, descent] = shaper.HeightOf(range);
        Text::Line line{.firstCharacter = range.first,
                        .characterCount = range.end - range.first,
                        .width = shaper.WidthOf(range) * scale,
                        .ascent = ascent * scale,
                        .descent = descent * scale};
        if (!lines.empty())
            line.baseline = lines.back().baseline - (lines.back().descent + line.ascent) * settings.lineSpacing;
        else if (settings.anchor != TextAnchor::Baseline)
            line.baseline = top - line.ascent;

        Vec2 pen(-line.width / 2, line.baseline);
        if (settings.alignment == TextAlignment::Left)
            pen.x = -settings.size.x / 2;
        else if (settings.alignment == TextAlignment::Right)
            pen.x = settings.size.x / 2 - line.width;
        // Gives a line without glyphs a caret at its start. Later lines overwrite it, so the last
        // one counts.
        caret = pen;
        shaper.VisitLine(range, [&](const TextShaper::Run& run, const TextShaper::Glyph& glyph) {
            if (run.face)
                glyphs.push_back({.face = run.face->Get(),
                                  .index = glyph.index,
                                  .character = glyph.character,
                                  .line = int(lines.size()),
                                  .em = run.em * run.face->scale * scale,
                                  .pen = pen + glyph.offset * scale});
            else if (const uint32_t code = text.codes[size_t(glyph.character)]; TextShaper::IsPrivate(code))
                pictures.push_back({.code = code,
                                    .center = pen + Vec2(glyph.advance / 2, run.em * 0.35f) * scale,
                                    .size = glyph.advance * scale});
            const float start = pen.x;
            pen.x += glyph.advance * scale;
            // An odd level runs from right to left, where behind the last character means its left
            // edge.
            if (glyph.character + 1 == range.end) caret.x = run.level & 1 ? start : pen.x;
        });
        lines.push_back(line);
    }
}
