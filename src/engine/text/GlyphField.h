#pragma once

#include <cstdint>
#include <vector>

struct hb_font_t;

/// A glyph's signed distance field: one small picture gives sharp letters and even outlines at every size. It is
/// computed from the vector outline, so edges are as smooth as the font's.
struct GlyphField {
    static constexpr int PixelsPerEm = 72;
    /// The range of stored distances in pixels: a sixth of an em outside, for outlines, and a little inside.
    static constexpr float Outside = 12, Inside = 4;
    /// Distances in holes are capped here, so that a thick outline (7% of an em or more) fills the holes of "0" or "e"
    /// instead of leaving specks.
    static constexpr float HoleDepth = 4.5f;

    int left = 0, bottom = 0;  // of the lower left pixel, from the pen on the baseline
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // 0 is `Outside` away, 255 `Inside`; the lowest row first

    /// `weight` moves the edge outwards, in ems. Blanks give an empty field.
    static GlyphField Make(hb_font_t* font, uint32_t glyph, float weight);
};
