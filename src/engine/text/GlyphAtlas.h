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

    /// Returns null if the glyph is not there yet.
    const FontFace::Glyph* Find(FontFace& face, uint32_t glyph);
    PixelTexture& Texture() { return *_texture; }
    /// Changes when glyphs are added or moved, which invalidates positions read earlier. Call it first in every frame.
    uint32_t Version();

    /// Once a frame, before anything is drawn.
    void MakeWanted();
    /// Whether every glyph that was drawn so far has been made.
    bool IsComplete() const { return _wanted.empty(); }

private:
    GlyphAtlas() = default;
    void Open();
    void Make(FontFace& face, uint32_t index);

    static constexpr int MaxHeight = 4096;
    std::string _folder;  // the data folder whose sheet is loaded
    std::unique_ptr<PixelTexture> _texture;
    GlyphRows _rows;
    int _firstRow = 0;  // first row of the glyphs generated at run time
    uint32_t _version = 0;
    // Generation marks: for baked glyphs, and for those generated since the last clear.
    uint32_t _sheet = 0, _round = 0;
    std::vector<std::pair<FontFace*, uint32_t>> _wanted;
};
