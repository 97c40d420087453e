#pragma once

#include <cstdint>
#include <vector>

/// One thing to draw, with all that decides about its place. Entries are handed over in the order of creation, their runs
/// numbered in that order too.
struct DrawEntry {
    uint64_t place;  // see `PlaceOf`
    uint32_t depth;  // see `DepthOf`
    uint32_t run;

    static uint64_t PlaceOf(int layerValue, int order) {
        return uint64_t(uint32_t(layerValue)) << 32 | (uint32_t(order) ^ 0x80000000u);
    }
    static uint32_t DepthOf(float z);
    bool operator<(const DrawEntry& other) const {
        if (place != other.place) return place < other.place;
        return depth != other.depth ? depth < other.depth : run < other.run;
    }
};

/// Sorts a frame's entries from back to front. Most frames differ little from the one before, so its order is mended; where
/// that would take long, the entries are sorted by their digits.
class DrawOrder {
public:
    void Sort(std::vector<DrawEntry>& entries);

private:
    bool MendLast(std::vector<DrawEntry>& entries);
    void SortByDigits(std::vector<DrawEntry>& entries);

    std::vector<DrawEntry> _scratch;
    std::vector<uint32_t> _last;  // where the sorted entries stood before sorting
};
