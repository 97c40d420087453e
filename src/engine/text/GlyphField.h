#pragma once

#include <cstdint>
#include <vector>

struct hb_font_t;

/// A glyph as the distance of each pixel from its edge: one small picture gives sharp letters and even outlines at
/// every size. Made from the outline itself, so edges are as smooth as the font's.
struct GlyphField {
    static constexpr int PixelsPerEm = 72;
    /// How far from the edge distances are told, in pixels; a sixth of the em outside, for outlines, and little inside.
    static constexpr float Outside = 12, Inside = 4;
    /// Holes are told no deeper, so that a thick outline (from 7 % of the em on) fills those of "0" or "e" instead of
    /// leaving specks.
    static constexpr float HoleDepth = 4.5f;

    int left = 0, bottom = 0;  // of the lower left pixel, from the pen on the baseline
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // 0 is `Outside` away, 255 `Inside`; the lowest row first

    /// `weight` moves the edge outwards, in ems. Blanks give an empty field.
    static GlyphField Make(hb_font_t* font, uint32_t glyph, float weight);
};
