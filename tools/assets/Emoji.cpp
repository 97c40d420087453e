/*
 * Takes the colour pictures out of an emoji font and offers them as sprites. ExtractEmoji keeps
 * the pictures and a table in a cache folder for the font; if the table is missing, Extract asks
 * EmojiFont for the glyph of each candidate sequence, collects the pictures and table lines, and
 * has WriteScaled store the pictures in parallel. The table maps character sequences to private
 * characters, and a picture's file name is the number of its private character, which also becomes
 * the end of the sprite's name.
 */
#include "Emoji.h"

#include <cairo.h>
#include <hb-ot.h>

#include <cstring>
#include <map>
#include <memory>
#include <sstream>

#include "Build.h"

namespace {

namespace fs = std::filesystem;
// Pairs an object of the C libraries with its release function, so that it is freed on exceptions
// too.
template <class T> using Owned = std::unique_ptr<T, void (*)(T*)>;

constexpr int PictureSize = 64;  // pixels

// Team descriptions are stored with the private characters, so each emoji's must never change: whole Unicode blocks
// map to fixed ranges, whatever the font contains.
struct Block {
    uint32_t first, last, firstCharacter;
};
// The first block fills 0xE000 to 0xEAFF and the second 0xEB00 to 0xF56F, so they neither overlap
// nor reach the flags. The 676 letter pairs from 0xF600 end at 0xF8A3, still inside Unicode's
// private area, which ends at 0xF8FF.
constexpr Block Blocks[] = {{0x1F000, 0x1FAFF, 0xE000}, {0x2190, 0x2BFF, 0xEB00}};
constexpr uint32_t FirstFlagCharacter = 0xF600;
constexpr uint32_t FlagLetterA = 0x1F1E6, Letters = 26;
constexpr uint32_t FirstSkinTone = 0x1F3FB, LastSkinTone = 0x1F3FF;

class EmojiFont {
public:
    // The font keeps a reference to the face and the face one to the blob, so both may be let go
    // here. An unreadable file gives an empty blob, hence a face without pictures, and ends in the
    // exception.
    explicit EmojiFont(const fs::path& file) {
        const Owned<hb_blob_t> blob(hb_blob_create_from_file(file.c_str()), hb_blob_destroy);
        const Owned<hb_face_t> face(hb_face_create(blob.get(), 0), hb_face_destroy);
        if (!hb_ot_color_has_png(face.get())) throw std::runtime_error(file.string() + " has no colour pictures");
        _font.reset(hb_font_create(face.get()));
    }

    /// Returns 0 unless the font draws the sequence as one glyph.
    uint32_t GlyphOf(const std::vector<uint32_t>& sequence) const {
        const Owned<hb_buffer_t> buffer(hb_buffer_create(), hb_buffer_destroy);
        hb_buffer_add_codepoints(buffer.get(), sequence.data(), int(sequence.size()), 0, -1);
        hb_buffer_guess_segment_properties(buffer.get());
        hb_shape(_font.get(), buffer.get(), nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
        // After shaping, `codepoint` holds a glyph number and no longer a character. A sequence
        // the font can't join comes out as several glyphs and gives 0, the same number as a
        // missing character.
        return count == 1 ? glyphs[0].codepoint : 0;
    }

    std::string PngOf(uint32_t glyph) const {
        const Owned<hb_blob_t> blob(hb_ot_color_glyph_reference_png(_font.get(), glyph), hb_blob_destroy);
        unsigned size = 0;
        const char* const bytes = hb_blob_get_data(blob.get(), &size);
        return bytes ? std::string(bytes, size) : "";
    }

private:
    Owned<hb_font_t> _font{nullptr, hb_font_destroy};
};

void WriteScaled(std::string_view png, const fs::path& file) {
    // Hands the PNG data to cairo piece by piece; `png` is this function's own view, so shortening
    // it leaves the caller's string alone.
    const auto read = [](void* source, unsigned char* bytes, unsigned size) {
        auto& rest = *static_cast<std::string_view*>(source);
        if (size > rest.size()) return CAIRO_STATUS_READ_ERROR;
        std::memcpy(bytes, rest.data(), size);
        rest.remove_prefix(size);
        return CAIRO_STATUS_SUCCESS;
    };
    const Owned<cairo_surface_t> large(cairo_image_surface_create_from_png_stream(read, &png), cairo_surface_destroy);
    const Owned<cairo_surface_t> small(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, PictureSize, PictureSize),
                                       cairo_surface_destroy);
    const Owned<cairo_t> context(cairo_create(small.get()), cairo_destroy);
    const double width = cairo_image_surface_get_width(large.get()),
                 height = cairo_image_surface_get_height(large.get());
    // The longer side becomes PictureSize and the shorter is centred, leaving clear margins: a
    // picture of 136 by 128 is moved down by 4 before scaling. The 1.0 avoids a division by zero
    // when cairo couldn't read the picture; its error then reaches the context and the check
    // below.
    const double side = std::max({width, height, 1.0});
    cairo_scale(context.get(), PictureSize / side, PictureSize / side);
    cairo_set_source_surface(context.get(), large.get(), (side - width) / 2, (side - height) / 2);
    cairo_paint(context.get());
    if (cairo_status(context.get()) || cairo_surface_write_to_png(small.get(), file.c_str()))
        throw std::runtime_error("cannot write " + file.string());
}

/// Writes the pictures into `folder` and returns the table.
std::string Extract(const EmojiFont& font, const fs::path& folder) {
    std::ostringstream table;
    std::vector<std::pair<uint32_t, std::string>> pictures;
    // Codes are written in hex and the character in decimal: 0x1F44D becomes "1f44d:58445", and
    // with a skin tone "1f44d-1f3fd:58445".
    const auto addLine = [&](const std::vector<uint32_t>& sequence, uint32_t character) {
        for (const uint32_t& code : sequence) table << (&code == sequence.data() ? "" : "-") << std::hex << code;
        table << ':' << std::dec << character << '\n';
    };
    const auto add = [&](const std::vector<uint32_t>& sequence, uint32_t character) {
        const uint32_t glyph = font.GlyphOf(sequence);
        std::string png = glyph ? font.PngOf(glyph) : "";
        if (png.empty()) return false;
        pictures.emplace_back(character, std::move(png));
        addLine(sequence, character);
        return true;
    };

    for (const Block& block : Blocks)
        for (uint32_t code = block.first; code <= block.last; ++code) {
            const uint32_t character = block.firstCharacter + code - block.first;
            if (!add({code}, character)) continue;
            for (uint32_t tone = FirstSkinTone; tone <= LastSkinTone; ++tone)  // all tones share the neutral picture
                if (font.GlyphOf({code, tone})) addLine({code, tone}, character);
        }
    // A font may draw one common picture for letter pairs that are no flag. AA is no country's
    // code, so its glyph shows which one that is, and pairs with the same glyph are left out. If
    // the font doesn't join AA, this is 0, and pairs it can't join are skipped likewise.
    const uint32_t unknownFlag = font.GlyphOf({FlagLetterA, FlagLetterA});
    for (uint32_t pair = 0; pair < Letters * Letters; ++pair) {
        // The pair number counts through the second letter first: DE is 3 * 26 + 4 = 82 and gets
        // the character 0xF652, whichever other flags the font has.
        const std::vector<uint32_t> flag = {FlagLetterA + pair / Letters, FlagLetterA + pair % Letters};
        if (font.GlyphOf(flag) != unknownFlag) add(flag, FirstFlagCharacter + pair);
    }

    InParallel(pictures.size(), [&](size_t i) {
        WriteScaled(pictures[i].second, folder / (std::to_string(pictures[i].first) + ".png"));
    });
    return table.str();
}

}  // namespace

std::vector<SpriteSource> ExtractEmoji(const fs::path& font, const fs::path& cache, const fs::path& data) {
    // The font's size in bytes is part of the name, so a font of another size gets its own folder.
    // The path is made absolute because the hash function in BuildSprites recognises emoji by
    // that.
    const fs::path folder = fs::absolute(cache / ("emoji-" + std::to_string(fs::file_size(font))));
    const fs::path table = folder / "table";  // written last, so it marks a complete folder
    if (!fs::exists(table)) {
        fs::create_directories(folder);
        WriteFile(table, Extract(EmojiFont(font), folder));
    }
    // Copied even when the pictures come from the cache, since the data folder may be new while
    // the cache is not.
    WriteFile(data / "Fonts/EmojiUnicodeLib.txt", ReadFile(table));

    std::vector<SpriteSource> sprites;
    // The folder is listed in no particular order; BuildSprites sorts the sprites afterwards. With
    // PictureSize as the unit, a picture of 64 pixels measures one unit.
    for (const auto& file : fs::directory_iterator(folder))
        if (file.path().extension() == ".png")
            sprites.push_back({.name = "Sprites/Emoji/" + file.path().stem().string(),
                               .file = file.path(),
                               .rule = {.unit = PictureSize, .scale = 1, .atlas = "Sprites/Emoji"}});
    return sprites;
}
