#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "engine/text/FontFace.h"
#include "engine/text/GlyphSheet.h"

class PixelTexture;

/// The texture of all glyphs. Those of shipped texts come with the assets; what players type is made when it is first
/// drawn, a few glyphs a frame, and appears in the next one.
class GlyphAtlas {
public:
    static GlyphAtlas& Get();

    /// Null when the glyph is not there yet.
    const FontFace::Glyph* Find(FontFace& face, uint32_t glyph);
    PixelTexture& Texture() { return *_texture; }
    /// Changes when glyphs have come or moved: places read before are out of date. Ask for it first in every frame.
    uint32_t Version();

    /// Once a frame, before anything is drawn.
    void MakeWanted();

private:
    GlyphAtlas() = default;
    void Open();
    void Make(FontFace& face, uint32_t index);

    static constexpr int MaxHeight = 4096;
    std::string _folder;  // whose sheet it holds
    std::unique_ptr<PixelTexture> _texture;
    GlyphRows _rows;
    int _firstRow = 0;  // of those made while playing
    uint32_t _version = 0;
    uint32_t _sheet = 0, _round = 0;  // what glyphs are marked with: baked, made since the last clearing
    std::vector<std::pair<FontFace*, uint32_t>> _wanted;
};
