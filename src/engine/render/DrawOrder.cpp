/*
 * Sorts entries by place, then depth, then run. The last order is tried first and repaired by
 * insertion; if the count changed or too many steps are needed, a stable radix sort starts from
 * the untouched entries. Both need `entries[i].run == i` on arrival, as the runs saved in `_last`
 * serve as indices next time.
 */
#include "engine/render/DrawOrder.h"

#include <bit>
#include <utility>

uint32_t DrawEntry::DepthOf(float z) {
    const uint32_t bits = std::bit_cast<uint32_t>(0.0f - z);  // the far ones first; never minus zero
    // Makes floats compare as integers: z 2 gives 0x3fffffff, z 0 gives 0x80000000 and z -2 gives
    // 0xc0000000, so the larger z comes first.
    return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}

void DrawOrder::Sort(std::vector<DrawEntry>& entries) {
    if (!MendLast(entries)) SortByDigits(entries);
    _last.resize(entries.size());
    for (size_t i = 0; i < entries.size(); ++i) _last[i] = entries[i].run;
}

bool DrawOrder::MendLast(std::vector<DrawEntry>& entries) {
    const size_t count = entries.size();
    if (_last.size() != count) return false;
    _scratch.resize(count);
    for (size_t i = 0; i < count; ++i) _scratch[i] = entries[_last[i]];
    size_t budget = count;  // steps; beyond them sorting anew is quicker
    for (size_t i = 1; i < count; ++i) {
        if (!(_scratch[i] < _scratch[i - 1])) continue;
        const DrawEntry moved = _scratch[i];
        size_t to = i;
        do {
            if (budget-- == 0) return false;
            _scratch[to] = _scratch[to - 1];
        } while (--to > 0 && moved < _scratch[to - 1]);
        _scratch[to] = moved;
    }
    entries.swap(_scratch);
    return true;
}

void DrawOrder::SortByDigits(std::vector<DrawEntry>& entries) {
    if (entries.empty()) return;
    uint64_t placeDigits = 0;
    uint32_t depthDigits = 0;  // that differ anywhere: mostly few do
    for (const DrawEntry& entry : entries) {
        placeDigits |= entry.place ^ entries[0].place;
        depthDigits |= entry.depth ^ entries[0].depth;
    }
    _scratch.resize(entries.size());
    for (int digit = 0; digit < 12; ++digit) {
        const int shift = digit < 4 ? digit * 8 : (digit - 4) * 8;
        // A digit equal in every entry can't change the order, so its pass is skipped.
        if (((digit < 4 ? depthDigits : placeDigits) >> shift & 255) == 0) continue;
        const auto digitOf = [&](const DrawEntry& entry) { return size_t((digit < 4 ? entry.depth : entry.place) >> shift & 255); };
        uint32_t starts[256] = {};
        for (const DrawEntry& entry : entries) ++starts[digitOf(entry)];
        uint32_t sum = 0;
        // Turns counts into first positions: 3, 0, 2 become 0, 3, 3. Filling in entry order then
        // keeps ties as earlier passes left them.
        for (uint32_t& start : starts) sum += std::exchange(start, sum);
        for (const DrawEntry& entry : entries) _scratch[starts[digitOf(entry)]++] = entry;
        entries.swap(_scratch);
    }
}
