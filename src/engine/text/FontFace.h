#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/util/Math.h"

struct hb_font_t;

/// One font file. Opened once and kept for the run: what a glyph looks like never changes. Lengths are in ems.
class FontFace {
public:
    struct Glyph {
        Rect box;  // ink bounds relative to the pen on the baseline; empty for spaces
        bool isMeasured = false;
        // Where its field lies on the atlas, in pixels; see `GlyphAtlas`.
        int16_t left = 0, bottom = 0;
        uint16_t x = 0, y = 0, width = 0, height = 0;
        uint32_t atlas = 0, wanted = 0;  // atlas generations in which it was stored and requested
    };

    /// `file` is relative to the packaged folder "Fonts" or, if it isn't there, to the system's font folders, e.g.
    /// "opentype/dosis/Dosis-ExtraBold.otf"; if a system arranges them differently, the file name alone is matched.
    /// Returns null if missing. `weight` makes the letters bolder.
    static FontFace* Open(const std::string& file, float weight = 0);

    const std::string& File() const { return _file; }
    float Weight() const { return _weight; }
    /// Identifies the version of the font file.
    uint64_t Stamp() const { return _stamp; }

    uint32_t Find(char32_t code) const;  // 0: not in this font
    /// The reference stays valid.
    Glyph& At(uint32_t glyph);
    /// Like `At`, with `box` filled in.
    const Glyph& Measured(uint32_t glyph) {
        Glyph& found = At(glyph);
        if (!found.isMeasured) Measure(found, glyph);
        return found;
    }

    float CapHeight();
    float LineHeight() const { return _lineHeight; }
    /// HarfBuzz position units per em.
    float UnitsPerEm() const { return _unitsPerEm; }
    hb_font_t* Handle() const { return _font; }

private:
    FontFace() = default;
    void Measure(Glyph& glyph, uint32_t index) const;

    std::string _file;
    hb_font_t* _font = nullptr;
    uint64_t _stamp = 0;
    float _weight = 0, _unitsPerEm = 1000, _lineHeight = 1.2f;
    std::vector<std::unique_ptr<Glyph[]>> _pages;  // 256 glyphs each, allocated on first use
};
