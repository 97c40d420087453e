#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/util/Math.h"

/// Where each built sprite lies: the index that the asset build leaves in the data folder. Makes no graphics calls, so
/// sizes are the same with and without a display.
class SpriteAtlas {
public:
    /// Lengths in units count from the lower left corner of the authored size; pixels from the page's upper left
    /// corner.
    struct Entry {
        std::string_view name;  // "Sprites/Items/CubeBlue"
        Vec2 size;              // authored, in units
        Vec2 pivot;             // in units
        Rect visible;           // in units: transparent borders are cut off, except on sliced and tiled sprites
        float pixelsPerUnit = 0;
        int page = 0;
        int x = 0, y = 0, width = 0, height = 0;  // the visible part, in pixels of the page
        struct Slices {
            float left = 0, top = 0, right = 0, bottom = 0;
        } slices;            // in units; all 0 when not sliced
        bool tiled = false;  // opposite edges fit together
    };

    struct Page {
        int width = 0, height = 0;
        bool single = false;  // holds a single sprite that fills it, so it can repeat
    };

    /// Premultiplied RGBA, 8 bits each, first row on top.
    struct Pixels {
        int width = 0, height = 0;
        std::unique_ptr<uint8_t[]> data;  // null when the page could not be read
    };

    /// Reads the index of a data folder. Returns false and leaves the atlas empty if it is missing or broken.
    bool Open(const std::string& dataFolder);

    /// Returns null if there is no such sprite. The pointer is valid until the next `Open`.
    const Entry* Find(std::string_view name) const;
    /// All sprites, sorted by name.
    std::span<const Entry> Entries() const { return _entries; }
    std::span<const Page> Pages() const { return _pages; }

    /// May be called from any thread. Uses `memory` for the pixels if it is given; it must be large enough.
    Pixels ReadPage(int page, std::unique_ptr<uint8_t[]> memory = nullptr) const;

private:
    std::string _folder;
    std::string _index;  // the file's bytes; names point into it
    std::vector<Entry> _entries;
    std::vector<Page> _pages;
    std::vector<std::string_view> _files;  // by page
};
