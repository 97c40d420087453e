/*
 * Reads the sprite index into memory once and unpacks page pixels on request. `Open` checks the
 * size of the whole index before it reads any record, then fills the page and entry lists, whose
 * names are views into the kept bytes. `Find` searches those entries, and an entry's page number
 * is what `ReadPage` takes. `ReadPage` changes no member, but it must not overlap with `Open`,
 * which replaces the lists.
 */
#include "engine/assets/SpriteAtlas.h"

#include <cstring>

#include "engine/assets/PageCodec.h"
#include "engine/assets/SpriteAtlasFormat.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"

namespace Format = SpriteAtlasFormat;

namespace {
// Copies the value out, since a record in the string need not be aligned for its type. The caller
// must make sure that the position is in range.
template <class T> T ReadAt(const std::string& bytes, size_t position) {
    T value;
    std::memcpy(&value, bytes.data() + position, sizeof value);
    return value;
}
}  // namespace

bool SpriteAtlas::Open(const std::string& dataFolder) {
    _folder = dataFolder + "/Sprites/";
    _entries.clear();
    _pages.clear();
    _files.clear();
    _index = Files::Read(_folder + "index").value_or("");

    Format::Header header;
    if (_index.size() >= sizeof header) header = ReadAt<Format::Header>(_index, 0);
    // Computed in 64 bits, so that huge counts in a damaged header can't wrap around and pass the
    // size check. With 2 pages of 16 bytes and 3 entries of 72, the entries start at 16 + 32 = 48
    // and the names at 48 + 216 = 264; with 40 bytes of names the file must have exactly 304.
    const uint64_t pagesAt = sizeof header, entriesAt = pagesAt + uint64_t(header.pages) * sizeof(Format::Page);
    const uint64_t namesAt = entriesAt + uint64_t(header.entries) * sizeof(Format::Entry);
    if (_index.size() < sizeof header || header.magic != Format::Magic || _index.size() != namesAt + header.nameBytes) {
        EngineLog::Error("No sprites: " + _folder + "index is missing or broken. Build the assets.");
        return false;
    }
    // A name out of bounds reads as an empty one.
    const std::string_view names = std::string_view(_index).substr(namesAt);
    // `substr` throws if the start is past the end, hence the test; a length that reaches too far
    // is merely cut.
    const auto name = [names](size_t start, size_t length) {
        return start <= names.size() ? names.substr(start, length) : "";
    };

    for (size_t i = 0; i < header.pages; ++i) {
        const auto page = ReadAt<Format::Page>(_index, pagesAt + i * sizeof(Format::Page));
        _pages.push_back({.width = page.width, .height = page.height, .single = page.single != 0});
        _files.push_back(name(page.nameStart, page.nameLength));
    }
    _entries.reserve(header.entries);
    for (size_t i = 0; i < header.entries; ++i) {
        const auto entry = ReadAt<Format::Entry>(_index, entriesAt + i * sizeof(Format::Entry));
        // Dropping such entries keeps every `Entry::page` a valid index into `_pages`.
        if (entry.page >= header.pages) continue;
        _entries.push_back({.name = name(entry.nameStart, entry.nameLength),
                            .size = {entry.size[0], entry.size[1]},
                            .pivot = {entry.pivot[0], entry.pivot[1]},
                            .visible = {{entry.visible[0], entry.visible[1]}, {entry.visible[2], entry.visible[3]}},
                            .pixelsPerUnit = entry.pixelsPerUnit,
                            .page = int(entry.page),
                            .x = entry.x,
                            .y = entry.y,
                            .width = entry.width,
                            .height = entry.height,
                            .slices = {entry.slices[0], entry.slices[1], entry.slices[2], entry.slices[3]},
                            .tiled = entry.tiled != 0});
    }
    return true;
}

// A binary search, which relies on the index being sorted by name: `Open` keeps the file's order
// and doesn't sort.
const SpriteAtlas::Entry* SpriteAtlas::Find(std::string_view name) const {
    const auto entry = std::ranges::lower_bound(_entries, name, {}, &Entry::name);
    return entry != _entries.end() && entry->name == name ? &*entry : nullptr;
}

SpriteAtlas::Pixels SpriteAtlas::ReadPage(int page, std::unique_ptr<uint8_t[]> memory) const {
    if (page < 0 || size_t(page) >= _pages.size()) return {};
    const auto [width, height, single] = _pages[size_t(page)];
    const std::string file = _folder + std::string(_files[size_t(page)]) + ".page";
    const std::string packed = Files::Read(file).value_or("");
    const size_t size = size_t(width) * size_t(height) * 4;
    Pixels pixels{width, height, std::move(memory)};
    // The index may be damaged: allocate only what the file says it holds.
    if (!pixels.data && ZSTD_getFrameContentSize(packed.data(), packed.size()) == size)
        pixels.data = std::make_unique_for_overwrite<uint8_t[]>(size);
    // Decoding must yield exactly `size` bytes, so a page whose dimensions disagree with the index
    // fails too. Memory passed in by the caller is freed on failure.
    if (!pixels.data || !PageCodec::Decode(packed, {pixels.data.get(), size})) {
        EngineLog::Error("Sprites cannot be shown: " + file + " is missing or broken.");
        return {};
    }
    return pixels;
}
