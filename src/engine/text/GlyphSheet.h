#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// The glyphs of all shipped texts, made with the assets: one picture and where each glyph lies on it.
struct GlyphSheet {
    static constexpr int Width = 2048;
    static constexpr const char* File = "Fonts/Glyphs.sheet";  // in the data folder

    struct Glyph {
        uint32_t index = 0;
        int16_t left = 0, bottom = 0;  // see GlyphField
        uint16_t x = 0, y = 0, width = 0, height = 0;
    };
    struct Face {
        std::string file;
        float weight = 0;
        uint64_t stamp = 0;  // identifies the font's version
        std::vector<Glyph> glyphs;
    };

    uint64_t recipe = 0;  // hash of all inputs
    int height = 0;
    std::vector<Face> faces;
    std::string_view pixels;

    std::string Write() const;
    /// `pixels` points into `content`. Returns false if it is truncated or not a glyph sheet.
    bool Read(std::string_view content);
    static uint64_t RecipeOf(std::string_view content);
};

/// Finds places on the sheet, row after row. Glyphs keep a pixel apart.
class GlyphRows {
public:
    explicit GlyphRows(int firstRow = 0) : _row(firstRow) {}

    /// The glyph's lower left corner on the sheet.
    struct Place {
        int x = 0, y = 0;
    };
    Place Add(int width, int height) {
        if (_x + width + 1 > GlyphSheet::Width) {
            _row = End();
            _x = _tallest = 0;
        }
        const Place place{_x, _row};
        _x += width + 1;
        if (height + 1 > _tallest) _tallest = height + 1;
        return place;
    }
    int End() const { return _row + _tallest; }

private:
    int _x = 0, _row = 0, _tallest = 0;
};
