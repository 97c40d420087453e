/*
 * Turns sprite sources into page files and an index, reusing earlier drawings by their content.
 * BuildAtlas gives each sprite a key, and FindPlace loads its place from the cache or draws it.
 * LayPages then assigns positions and names each page after what lies on it, WritePage paints the
 * pages that don't exist yet from the cached pixels, and IndexOf records where each sprite is.
 * Pages hold pointers into BuildAtlas's vector of sprites, so that vector must not grow once
 * LayPages has run. The index is replaced after the pages have been written.
 */
#include "Atlas.h"

#include <array>
#include <fstream>
#include <map>
#include <set>
#include <span>

#include "Build.h"
#include "Packer.h"
#include "Raster.h"
#include "engine/assets/PageCodec.h"
#include "engine/assets/SpriteAtlasFormat.h"

namespace {

constexpr uint64_t DrawingVersion = 2;  // increase it, and DataVersion, when Draw's output changes
using SpriteAtlasFormat::PageSize;
constexpr int Border = 1;  // repeated edge pixels around each sprite: two between neighbours

// `source` points into the list given to BuildAtlas, which has to outlive this. While `drawn` is
// false the sprite has no valid place, and both LayPages and IndexOf pass over it.
struct Sprite {
    const SpriteSource* source;
    uint64_t key;
    RasterPlace place;
    bool drawn = false;
    uint32_t page = 0;
    int x = 0, y = 0;  // on the page
};

// A single page holds one sprite at 0, 0 without a border, and has exactly that sprite's size.
struct Page {
    std::vector<Sprite*> sprites;
    int width = 0, height = 0;
    bool single = false;
    std::string name;
};

// The view points at the value itself, so it must not be kept longer than the value lives. Types
// written to files this way must be plain data without pointers.
template <class T> std::string_view BytesOf(const T& value) {
    return {reinterpret_cast<const char*>(&value), sizeof value};
}

// Names the cached drawing by the file's content and the parts of the rule that are mixed in here.
// A changed unit or pivot therefore reuses the drawing, since EntryOf applies those later.
// Anything else that comes to influence Draw's pixels has to be added to the key. Sprites with
// equal keys share one cache file.
uint64_t KeyOf(const SpriteSource& sprite, uint64_t fileHash) {
    uint64_t key = Hash(BytesOf(sprite.rule.scale), fileHash + DrawingVersion);
    for (const std::string& part : sprite.rule.parts) key = Hash(part, key);
    return key + sprite.rule.KeepsBorders();
}

std::filesystem::path CacheFile(const std::filesystem::path& cache, const Sprite& sprite) {
    return cache / HexName(sprite.key);
}

/// Reads where the sprite lies from the cache, drawing it first when it is new.
void FindPlace(const std::filesystem::path& assets, const std::filesystem::path& cache, Sprite& sprite) {
    const std::filesystem::path file = CacheFile(cache, sprite);
    // A cache file is the raw RasterPlace followed by the compressed pixels. Just the place is
    // needed here; Paint reads the pixels later. A missing or too short file fails the read and
    // leads to a new drawing. The key doesn't cover the layout of RasterPlace, so changing that
    // needs a new DrawingVersion too.
    if (std::ifstream cached(file, std::ios::binary);
        cached.read(reinterpret_cast<char*>(&sprite.place), sizeof sprite.place)) {
        sprite.drawn = true;
        return;
    }
    try {
        const Raster raster = Draw(assets, *sprite.source);
        WriteFile(file, std::string(BytesOf(raster.place)) + Compress(raster.pixels.data(), raster.pixels.size()));
        sprite.place = raster.place;
        sprite.drawn = true;
    } catch (const std::exception& failure) {
        // The drawing library gives the line number inside its message.
        const std::string text = failure.what();
        const size_t line = text.find("on line ");
        Problems::Add(assets / sprite.source->file, line == text.npos ? 0 : std::atoi(text.c_str() + line + 8), text);
    }
}

/// Finds the page up to PageSize in both directions that takes the least memory as a texture, and the smallest of
/// those. Returns false if the sprites don't fit.
bool Lay(Page& page) {
    std::vector<PackedRect> best;
    // Pairs compare by texture height first and by used area second. The starting value is one
    // more than a full page, so a layout of at most PageSize height beats it.
    std::pair smallest(PageSize + 1, 0);
    for (const int width : {PageSize, 768, 512, 384, 256, 128, 64}) {
        std::vector<PackedRect> rects;
        for (const Sprite* sprite : page.sprites)
            rects.push_back({sprite->place.width + 2 * Border, sprite->place.height + 2 * Border});
        // Widths go from broad to narrow, so the first one that fails ends the search and the best
        // layout so far is kept.
        if (!Pack(rects, width, PageSize)) break;
        int usedWidth = 0, usedHeight = 0;
        for (const PackedRect& rect : rects) {
            usedWidth = std::max(usedWidth, rect.x + rect.width);
            usedHeight = std::max(usedHeight, rect.y + rect.height);
        }
        const std::pair size(SpriteAtlasFormat::TextureHeight(usedHeight), usedWidth * usedHeight);
        if (size >= smallest) continue;
        best = std::move(rects);
        smallest = size;
        page.width = usedWidth;
        page.height = usedHeight;
    }
    // Pack's results are matched to the sprites by index, so the rectangles must keep the order of
    // page.sprites. Adding Border moves from the corner of the bordered rectangle to the sprite's
    // own corner.
    for (size_t i = 0; i < best.size(); ++i) {
        page.sprites[i]->x = best[i].x + Border;
        page.sprites[i]->y = best[i].y + Border;
    }
    return !best.empty();
}

bool FitsOnePage(std::span<Sprite* const> sprites) {
    std::vector<PackedRect> rects;
    for (const Sprite* sprite : sprites)
        rects.push_back({sprite->place.width + 2 * Border, sprite->place.height + 2 * Border});
    return Pack(rects, PageSize, PageSize);
}

/// Sprites with similar names share a page, since they are usually shown together.
std::vector<Page> LayPages(std::vector<Sprite>& sprites) {
    std::vector<Page> pages;
    std::map<std::string, std::vector<Sprite*>> atlases;
    for (Sprite& sprite : sprites) {
        if (!sprite.drawn) continue;
        const RasterPlace& place = sprite.place;
        // A sprite that would exceed the page together with its border gets a page of its own.
        // This also guarantees that each sprite put into an atlas fits a page alone, which the
        // search below starts from.
        if (sprite.source->rule.ownTexture || std::max(place.width, place.height) > PageSize - 2 * Border)
            pages.push_back({.sprites = {&sprite}, .width = place.width, .height = place.height, .single = true});
        else
            atlases[sprite.source->rule.atlas].push_back(&sprite);
    }
    for (const auto& [name, all] : atlases) {
        std::span<Sprite* const> rest = all;
        while (!rest.empty()) {
            size_t fitting = rest.size();
            if (!FitsOnePage(rest)) {
                fitting = 1;
                // Halves the gap between a number that fits and one that doesn't. With 10 sprites
                // of which 6 fit: 5 fits, 7 doesn't, 6 does, and the search ends with 6 and 7 as
                // neighbours. `fitting` is at least 1, so the outer loop always advances.
                for (size_t tooMany = rest.size(); tooMany - fitting > 1;) {
                    const size_t middle = (fitting + tooMany) / 2;
                    (FitsOnePage(rest.first(middle)) ? fitting : tooMany) = middle;
                }
            }
            pages.push_back({.sprites = {rest.begin(), rest.begin() + ptrdiff_t(fitting)}});
            Lay(pages.back());
            rest = rest.subspan(fitting);
        }
    }
    for (size_t i = 0; i < pages.size(); ++i) {
        // The name is a hash of everything that shapes the page's pixels: version, page size, and
        // each sprite's key, position and tiling, which decides how its border is filled.
        // WritePage relies on this when it takes an existing file of that name as finished.
        uint64_t key = Hash(BytesOf(DataVersion), uint64_t(pages[i].width) << 32 | uint64_t(pages[i].height));
        for (Sprite* sprite : pages[i].sprites) {
            sprite->page = uint32_t(i);
            key = Hash(BytesOf(sprite->key),
                       key + uint64_t(sprite->x) * 65536 + uint64_t(sprite->y) + sprite->source->rule.tiled);
        }
        pages[i].name = HexName(key);
    }
    return pages;
}

/// Copies a sprite and extends its edge into the border (the opposite edge if tiled), so that neither stretched nor
/// repeated sprites show a seam.
void Paint(const std::filesystem::path& cache, const Sprite& sprite, const Page& page, std::vector<uint32_t>& pixels) {
    const std::string content = ReadFile(CacheFile(cache, sprite));
    const int width = sprite.place.width, height = sprite.place.height, border = page.single ? 0 : Border;
    std::vector<uint32_t> drawn(size_t(width) * size_t(height));
    // The block doesn't record its unpacked size; it follows from the place, at four bytes per
    // pixel.
    if (!Decompress(std::string_view(content).substr(sizeof sprite.place), drawn.data(), drawn.size() * 4))
        throw std::runtime_error(CacheFile(cache, sprite).string() + " is damaged: delete it");
    const auto isEmptyRow = [&](int y) {
        return std::ranges::all_of(std::span(drawn).subspan(size_t(y) * size_t(width), size_t(width)),
                                   [](uint32_t pixel) { return pixel == 0; });
    };
    // Waves, which are open above, repeat only sideways: their lower edge would be a line in the air above the crests.
    const bool tiled = sprite.source->rule.tiled, tiledUpwards = tiled && !isEmptyRow(0) && !isEmptyRow(height - 1);
    // Maps a position just outside the sprite to one inside. For size 10, -1 becomes 9 when
    // repeating and 0 otherwise, and 10 becomes 0 or 9.
    const auto inside = [](int at, int size, bool repeats) {
        return repeats ? (at + size) % size : std::clamp(at, 0, size - 1);
    };
    // The rows above and below the sprite are included and get their side pixels as well, so the
    // corners of the border are filled too. The sprite's position was moved in by Border, so these
    // writes stay within its rectangle.
    for (int y = -border; y < height + border; ++y) {
        const uint32_t* from = &drawn[size_t(inside(y, height, tiledUpwards)) * size_t(width)];
        uint32_t* to = &pixels[size_t(sprite.y + y) * size_t(page.width) + size_t(sprite.x)];
        std::copy_n(from, width, to);
        for (int x = 1; x <= border; ++x) {
            to[-x] = from[inside(-x, width, tiled)];
            to[width + x - 1] = from[inside(width + x - 1, width, tiled)];
        }
    }
}

void WritePage(const std::filesystem::path& cache, const std::filesystem::path& folder, const Page& page) {
    const std::filesystem::path file = folder / (page.name + ".page");
    if (std::filesystem::exists(file)) return;
    // The page starts out as zeros, so the gaps between the sprites stay zero.
    std::vector<uint32_t> pixels(size_t(page.width) * size_t(page.height));
    for (const Sprite* sprite : page.sprites) Paint(cache, *sprite, page, pixels);

    WriteFile(file, PageCodec::Encode({reinterpret_cast<const uint8_t*>(pixels.data()), pixels.size() * 4}));
}

// Converts from pixels with y downwards to units with y upwards, measured from the lower edge of
// the canvas. With 100 pixels per unit and a canvas one unit high, a sprite at y 20 with height 60
// is visible from 0.2 to 0.8.
SpriteAtlasFormat::Entry EntryOf(const Sprite& sprite) {
    const RasterPlace& place = sprite.place;
    const SpriteRule& rule = sprite.source->rule;
    const float width = place.canvasWidth / rule.unit, height = place.canvasHeight / rule.unit;
    const bool png = sprite.source->file.extension() == ".png";
    // The scale applies to drawings but not to PNG files, which keep their own pixels. With unit
    // 100 and scale 2, a drawing has 200 pixels per unit and a PNG file 100.
    const float pixelsPerUnit = rule.unit * (png ? 1 : rule.scale);

    const bool beginsAtZero = place.canvasX == 0 && place.canvasY == 0;
    // Without a pivot in the rule, a canvas beginning at 0, 0 turns about its centre, and any
    // other about the origin of its coordinates. A canvas of 200 by 100 from -100, -50 with unit
    // 100 thus gets the pivot 1, 0.5, again its middle.
    const float pivotX = rule.pivot ? (*rule.pivot)[0] : beginsAtZero ? place.canvasWidth / 2 : 0;
    const float pivotY = rule.pivot ? (*rule.pivot)[1] : beginsAtZero ? place.canvasHeight / 2 : 0;

    SpriteAtlasFormat::Entry entry{
        .tiled = rule.tiled,
        .page = sprite.page,
        .x = uint16_t(sprite.x),
        .y = uint16_t(sprite.y),
        .width = uint16_t(place.width),
        .height = uint16_t(place.height),
        .pixelsPerUnit = pixelsPerUnit,
        .size = {width, height},
        .pivot = {(pivotX - place.canvasX) / rule.unit, height - (pivotY - place.canvasY) / rule.unit},
        .visible = {float(place.x) / pixelsPerUnit, height - float(place.y + place.height) / pixelsPerUnit,
                    float(place.x + place.width) / pixelsPerUnit, height - float(place.y) / pixelsPerUnit}};
    if (rule.KeepsBorders()) std::ranges::copy(std::array{0.f, 0.f, width, height}, entry.visible);
    for (size_t i = 0; i < 4; ++i) entry.slices[i] = rule.nineSlice[i] / rule.unit;
    return entry;
}

// The order is header, pages, entries, names. Names are joined without separators, so each is
// found by its start, counted from the beginning of the name block, and its length. Entries refer
// to pages by their position in the list, so pages must be listed in LayPages's order.
std::string IndexOf(const std::vector<Sprite>& sprites, const std::vector<Page>& pages) {
    std::string names, pageList, entryList;
    SpriteAtlasFormat::Header header;
    for (const Page& page : pages) {
        const SpriteAtlasFormat::Page entry{.nameStart = uint32_t(names.size()),
                                            .nameLength = uint32_t(page.name.size()),
                                            .width = uint16_t(page.width),
                                            .height = uint16_t(page.height),
                                            .single = page.single};
        pageList += BytesOf(entry);
        names += page.name;
        ++header.pages;
    }
    for (const Sprite& sprite : sprites) {
        if (!sprite.drawn) continue;
        SpriteAtlasFormat::Entry entry = EntryOf(sprite);
        entry.nameStart = uint32_t(names.size());
        entry.nameLength = uint16_t(sprite.source->name.size());
        entryList += BytesOf(entry);
        names += sprite.source->name;
        ++header.entries;
    }
    header.nameBytes = uint32_t(names.size());
    return std::string(BytesOf(header)) + pageList + entryList + names;
}

/// A running game may still read the pages of the previous index.
void RemoveOld(const std::filesystem::path& folder, const std::set<std::string>& used, std::chrono::minutes age) {
    std::error_code ignored;
    for (const auto& file : std::filesystem::directory_iterator(folder, ignored))
        if (file.is_regular_file(ignored) && !used.contains(file.path().filename()) &&
            std::filesystem::file_time_type::clock::now() - file.last_write_time(ignored) > age)
            std::filesystem::remove(file, ignored);
}

}  // namespace

void BuildAtlas(const std::filesystem::path& assets, const std::filesystem::path& cache,
                const std::filesystem::path& data, const std::vector<SpriteSource>& sources,
                const std::function<uint64_t(const std::filesystem::path&)>& hashOf) {
    std::vector<Sprite> sprites;
    // The vector is filled before any thread starts or any page points into it. hashOf is called
    // here one sprite at a time, because the caller's function stores what it computes.
    for (const SpriteSource& source : sources) sprites.push_back({&source, KeyOf(source, hashOf(source.file)), {}});
    InParallel(sprites.size(), [&](size_t i) { FindPlace(assets, cache, sprites[i]); });

    const std::vector<Page> pages = LayPages(sprites);
    const std::filesystem::path folder = data / "Sprites";
    InParallel(pages.size(), [&](size_t i) { WritePage(cache, folder, pages[i]); });
    WriteFile(folder / "index", IndexOf(sprites, pages));

    std::set<std::string> used{"index"}, cached;
    for (const Page& page : pages) used.insert(page.name + ".page");
    for (const Sprite& sprite : sprites) cached.insert(CacheFile(cache, sprite).filename());
    RemoveOld(folder, used, std::chrono::minutes(30));
    RemoveOld(cache, cached, std::chrono::days(3));
}
