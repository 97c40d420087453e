#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/render/pipeline/CreationList.h"

class SceneObject;
class SortingGroup;

/// Which sorting group things belong to, for one frame. Groups are numbered from 1; 0 stands for none.
class GroupNesting {
public:
    void Begin(const std::vector<CreationList<SortingGroup>::Entry>& groups);
    bool IsEmpty() const { return _groups.empty(); }
    int Count() const { return int(_groups.size()); }

    /// The innermost group around an object, its own included.
    uint16_t Of(const SceneObject* object);
    uint16_t Around(uint16_t group) const { return _parents[group - 1u]; }

    /// Returns the order with each group's content moved to the group's own position. `groupOf` and `opens` give, per
    /// run, the group that it belongs to and the group that it represents.
    std::span<const uint32_t> PutTogether(std::span<const uint32_t> order, const std::vector<uint16_t>& groupOf,
                                          const std::vector<uint16_t>& opens);

private:
    struct Group {
        const SceneObject* object;
        uint16_t number;
    };
    void Emit(uint16_t group, const std::vector<uint16_t>& opens);

    std::vector<Group> _groups;       // by address
    std::vector<uint16_t> _parents;   // by number
    std::array<Group, 256> _known{};  // lookup cache for this frame
    std::vector<uint32_t> _byGroup, _starts, _together;
};
