/*
 * Works out which masks act at a sorting position and gives equal combinations the same set
 * number. At also notes the span of positions around the query for which its answer holds, so that
 * neighbouring queries skip the search. Clear must run before the masks of a new frame are added.
 */
#include "engine/render/pipeline/MaskSets.h"

void MaskSets::Clear() {
    _count = 0;
    _everywhere.clear();
    _ranges.clear();
    _sets.clear();
    _members.clear();
    // An empty span, so the first query can't hit the cache.
    _from = 1;
    _to = 0;
}

int MaskSets::At(uint64_t place, uint16_t group, const GroupNesting& nesting,
                 const std::vector<uint64_t>& groupPlaces) {
    if (group == _lastGroup && place >= _from && place <= _to) return _last;
    _found.assign(_everywhere.begin(), _everywhere.end());
    _from = 0;
    _to = UINT64_MAX;
    for (const Range& range : _ranges) {
        uint64_t seen = place;
        // Finds the enclosing group that lies directly in the mask's group and compares that
        // group's place instead.
        for (uint16_t around = group; around; around = nesting.Around(around))
            if (nesting.Around(around) == range.group) seen = groupPlaces[around - 1u];
        const bool acts = seen >= range.back && seen <= range.front;
        if (acts) _found.push_back(range.mask);
        // A group's place doesn't vary with the queried one, so it sets no limit. Otherwise, a
        // range of 10 to 20 limits place 5 to at most 9, and place 25 to at least 21.
        if (seen != place) continue;
        // Up to the next end of this range nothing changes.
        if (place < range.back)
            _to = std::min(_to, range.back - 1);
        else if (acts) {
            _from = std::max(_from, range.back);
            _to = std::min(_to, range.front);
        } else
            _from = std::max(_from, range.front + 1);
    }
    _lastGroup = group;
    return _last = Store();
}

int MaskSets::Store() {
    if (_found.empty()) return NoMask;
    for (size_t i = 0; i < _sets.size(); ++i)
        if (std::ranges::equal(Masks(int(i)), _found)) return int(i);
    _sets.push_back({uint32_t(_members.size()), uint32_t(_found.size())});
    _members.insert(_members.end(), _found.begin(), _found.end());
    return int(_sets.size()) - 1;
}
