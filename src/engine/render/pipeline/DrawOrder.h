#pragma once

#include <span>
#include <vector>

#include "engine/render/pipeline/DrawRun.h"

/// Sorts a frame's runs from back to front; ties keep their creation order. Frames usually differ little, so the
/// previous order is repaired; if that would take too long, a radix sort is used.
class DrawOrder {
public:
    /// Returns the runs' indices, valid until the next call.
    std::span<const uint32_t> Sort(std::span<const DrawRun> runs);

private:
    struct Key {
        uint64_t place;
        uint32_t depth;
        uint32_t run;
    };
    bool MendLast(std::span<const DrawRun> runs);
    void SortByDigits(std::span<const DrawRun> runs);

    std::vector<uint32_t> _order;
    std::vector<Key> _keys, _scratch;
};
