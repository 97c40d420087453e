#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/render/pipeline/GroupNesting.h"

/// Which masks act on what, for one frame. Masks that act together are a set; sets are numbered from 0.
class MaskSets {
public:
    static constexpr int NoMask = -1;

    void Clear();
    /// Masks are numbered as they come. Both ends of a range are included.
    void Add() { _everywhere.push_back(_count++); }
    void Add(uint64_t back, uint64_t front, uint16_t group) { _ranges.push_back({back, front, group, _count++}); }

    /// Returns the set of masks that affect a renderer at that sorting position in that group. For a mask outside the
    /// group, the renderer has the group's position.
    int At(uint64_t place, uint16_t group, const GroupNesting& nesting, const std::vector<uint64_t>& groupPlaces);
    std::span<const uint16_t> Masks(int set) const {
        const Set& found = _sets[size_t(set)];
        return {_members.data() + found.first, found.count};
    }

private:
    struct Range {
        uint64_t back, front;
        uint16_t group, mask;
    };
    struct Set {
        uint32_t first, count;
    };
    int Store();

    uint16_t _count = 0;
    std::vector<uint16_t> _everywhere;
    std::vector<Range> _ranges;
    std::vector<Set> _sets;
    std::vector<uint16_t> _members, _found;
    // Cache: the last result is valid for all positions in that group between these two.
    int _last = NoMask;
    uint16_t _lastGroup = 0;
    uint64_t _from = 1, _to = 0;
};
