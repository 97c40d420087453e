#pragma once

#include <cstdint>

/// The files that the asset build writes for `SpriteAtlas`, little-endian. "Sprites/index" holds the header, the pages,
/// the entries sorted by name, and all names in one run of bytes; "Sprites/<name>.page" is written by `PageCodec`.
namespace SpriteAtlasFormat {

inline constexpr uint32_t Magic = 0x32525053;  // "SPR2": the last digit counts the versions
/// The maximum width and height of a shared page. Showing one sprite loads its whole page, so larger pages waste
/// memory, while smaller ones hold fewer large sprites.
inline constexpr int PageSize = 1024;
/// The texture of a shared page has the full width and one of four heights: few sizes, so that pages can lie in the
/// layers of a common texture, and yet a nearly empty page takes little memory.
constexpr int TextureHeight(int pageHeight) { return (pageHeight + 255) / 256 * 256; }

struct Header {
    uint32_t magic = Magic;
    uint32_t pages = 0;
    uint32_t entries = 0;
    uint32_t nameBytes = 0;
};

struct Page {
    uint32_t nameStart = 0, nameLength = 0;
    uint16_t width = 0, height = 0;
    uint32_t single = 0;
};

struct Entry {
    uint32_t nameStart = 0;
    uint16_t nameLength = 0;
    uint16_t tiled = 0;
    uint32_t page = 0;
    uint16_t x = 0, y = 0, width = 0, height = 0;
    float pixelsPerUnit = 0;
    float size[2] = {};
    float pivot[2] = {};
    float visible[4] = {};  // left, bottom, right, top
    float slices[4] = {};   // left, top, right, bottom
};

}  // namespace SpriteAtlasFormat
