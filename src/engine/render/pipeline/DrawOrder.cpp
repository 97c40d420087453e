/*
 * Orders run indices by place, then depth, then index. Sort first repairs the order kept from the
 * previous call by insertion, which is cheap when little has moved. If the number of runs changed
 * or the repair takes too many steps, a radix sort builds the order anew.
 */
#include "engine/render/pipeline/DrawOrder.h"

#include <utility>

static bool IsBehind(std::span<const DrawRun> runs, uint32_t one, uint32_t other) {
    const DrawRun &a = runs[one], &b = runs[other];
    if (a.place != b.place) return a.place < b.place;
    // The index settles ties, so no two runs are equal and both ways of sorting give the same
    // result.
    return a.depth != b.depth ? a.depth < b.depth : one < other;
}

std::span<const uint32_t> DrawOrder::Sort(std::span<const DrawRun> runs) {
    if (_order.size() != runs.size() || !MendLast(runs)) SortByDigits(runs);
    return _order;
}

bool DrawOrder::MendLast(std::span<const DrawRun> runs) {
    size_t budget = runs.size();  // in steps; beyond it a full sort is faster
    for (size_t i = 1; i < _order.size(); ++i) {
        if (!IsBehind(runs, _order[i], _order[i - 1])) continue;
        const uint32_t moved = _order[i];
        size_t to = i;
        do {
            // Giving up here can leave an index twice in the order, which is harmless because the
            // full sort rewrites all of it.
            if (budget-- == 0) return false;
            _order[to] = _order[to - 1];
        } while (--to > 0 && IsBehind(runs, moved, _order[to - 1]));
        _order[to] = moved;
    }
    return true;
}

void DrawOrder::SortByDigits(std::span<const DrawRun> runs) {
    _order.resize(runs.size());
    _keys.resize(runs.size());
    _scratch.resize(runs.size());
    uint64_t placeDigits = 0;
    uint32_t depthDigits = 0;  // the bits that differ between runs; usually few
    for (size_t i = 0; i < runs.size(); ++i) {
        _keys[i] = {runs[i].place, runs[i].depth, uint32_t(i)};
        placeDigits |= runs[i].place ^ runs[0].place;
        depthDigits |= runs[i].depth ^ runs[0].depth;
    }
    // Goes from the lowest byte to the highest, depth before place. Each pass is stable, so later
    // bytes outweigh earlier ones and full ties stay in index order.
    for (int digit = 0; digit < 12; ++digit) {
        const int shift = digit < 4 ? digit * 8 : (digit - 4) * 8;
        if (((digit < 4 ? depthDigits : placeDigits) >> shift & 255) == 0) continue;
        const auto digitOf = [&](const Key& key) { return size_t((digit < 4 ? key.depth : key.place) >> shift & 255); };
        uint32_t starts[256] = {};
        for (const Key& key : _keys) ++starts[digitOf(key)];
        uint32_t sum = 0;
        // Turns counts into start positions: 2, 0, 3 becomes 0, 2, 2.
        for (uint32_t& start : starts) sum += std::exchange(start, sum);
        for (const Key& key : _keys) _scratch[starts[digitOf(key)]++] = key;
        _keys.swap(_scratch);
    }
    for (size_t i = 0; i < runs.size(); ++i) _order[i] = _keys[i].run;
}
