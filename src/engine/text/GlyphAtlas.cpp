#include "engine/text/GlyphAtlas.h"

#include <cstring>

#include "engine/core/World.h"
#include "engine/platform/Files.h"
#include "engine/render/Material.h"
#include "engine/text/GlyphField.h"

// Before rendering: no texture changes between two texts of a frame.
static const FrameStep makeGlyphs(Phase::Particles, [] { GlyphAtlas::Get().MakeWanted(); });

GlyphAtlas& GlyphAtlas::Get() {
    static auto* const atlas = new GlyphAtlas();
    return *atlas;
}

uint32_t GlyphAtlas::Version() {
    if (!_texture || _folder != Files::PackagedFolder()) Open();
    return _version;
}

void GlyphAtlas::Open() {
    _folder = Files::PackagedFolder();
    _sheet = ++_version;
    _round = ++_version;
    _wanted.clear();

    const std::string content = Files::Read(_folder + "/" + GlyphSheet::File).value_or("");
    GlyphSheet sheet;
    sheet.Read(content);
    constexpr int roomForNames = 384;
    _texture =
        std::make_unique<PixelTexture>(GlyphSheet::Width, sheet.height + roomForNames, 0, PixelTexture::Filter::Smooth);
    _texture->Reserve(MaxHeight);
    std::copy(sheet.pixels.begin(), sheet.pixels.end(), _texture->Pixels());
    _texture->Upload();
    _rows = GlyphRows(_firstRow = sheet.height);
    for (const GlyphSheet::Face& baked : sheet.faces) {
        FontFace* const face = FontFace::Open(baked.file, baked.weight);
        // Another version of the font: its glyphs are generated again.
        if (!face || face->Stamp() != baked.stamp) continue;
        for (const GlyphSheet::Glyph& glyph : baked.glyphs) {
            FontFace::Glyph& place = face->At(glyph.index);
            place.left = glyph.left;
            place.bottom = glyph.bottom;
            place.x = glyph.x;
            place.y = glyph.y;
            place.width = glyph.width;
            place.height = glyph.height;
            place.atlas = _sheet;
        }
    }
}

const FontFace::Glyph* GlyphAtlas::Find(FontFace& face, uint32_t glyph) {
    FontFace::Glyph& found = face.At(glyph);
    if (found.atlas == _sheet || found.atlas == _round) return &found;
    if (found.wanted != _round) _wanted.emplace_back(&face, glyph);
    found.wanted = _round;
    return nullptr;
}

void GlyphAtlas::MakeWanted() {
    if (_wanted.empty()) return;
    constexpr double budget = 1;  // milliseconds; the last glyph overruns it, an ideograph by as much again
    const Stopwatch watch;
    size_t made = 0;
    while (made < _wanted.size() && watch.Milliseconds() < budget) {
        const auto [face, glyph] = _wanted[made++];
        Make(*face, glyph);
    }
    _wanted.erase(_wanted.begin(), _wanted.begin() + long(made));
    ++_version;
}

void GlyphAtlas::Make(FontFace& face, uint32_t index) {
    const GlyphField field = GlyphField::Make(face.Handle(), index, face.Weight());
    if (field.width >= GlyphSheet::Width || field.height >= MaxHeight / 4) return;
    GlyphRows::Place place = _rows.Add(field.width, field.height);
    if (place.y + field.height > MaxHeight) {  // the atlas is full; glyphs still in use are requested again
        _rows = GlyphRows(_firstRow);
        _round = ++_version;
        const size_t shipped = size_t(_firstRow) * GlyphSheet::Width,
                     all = size_t(_texture->Height()) * GlyphSheet::Width;
        std::fill(_texture->Pixels() + shipped, _texture->Pixels() + all, uint8_t(0));
        _texture->Upload();
        place = _rows.Add(field.width, field.height);
    }
    if (place.y + field.height > _texture->Height()) _texture->Grow(std::min(MaxHeight, _texture->Height() + 512));
    for (int row = 0; row < field.height; ++row) {
        uint8_t* const target = _texture->Pixels() + size_t(place.y + row) * GlyphSheet::Width + size_t(place.x);
        std::memcpy(target, field.pixels.data() + size_t(row) * size_t(field.width), size_t(field.width));
        target[field.width] = 0;
    }
    _texture->UploadRows(place.y, field.height);

    FontFace::Glyph& glyph = face.At(index);
    glyph.left = int16_t(field.left);
    glyph.bottom = int16_t(field.bottom);
    glyph.x = uint16_t(place.x);
    glyph.y = uint16_t(place.y);
    glyph.width = uint16_t(field.width);
    glyph.height = uint16_t(field.height);
    glyph.atlas = _round;
}
