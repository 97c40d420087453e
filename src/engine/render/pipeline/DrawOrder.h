#pragma once

#include <span>
#include <vector>

#include "engine/render/pipeline/DrawRun.h"

/// Sorts a frame's runs from back to front; equals stay in the order they came, which is that of creation. Most frames
/// differ little from the one before, so its order is mended; where that would take long, the runs are sorted by their
/// digits.
class DrawOrder {
public:
    /// The runs' numbers; good until the next call.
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
