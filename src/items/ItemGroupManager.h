#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "items/ItemGroup.h"

/// The item groups of one attempt at a level, by the ids of the level file.
class ItemGroupManager {
public:
    /// In the order of registration.
    const std::vector<std::pair<int, std::unique_ptr<ItemGroup>>>& ItemGroups() const { return _itemGroups; }

    /// An id can be taken once; a second group is refused with an exception.
    ItemGroup& RegisterItemGroup(int groupId, std::unique_ptr<ItemGroup> group);
    bool HasItemGroupRegistered(int groupId) const { return Find(groupId) != nullptr; }
    /// None for an unknown id.
    ItemGroup* Find(int groupId) const;
    /// An unknown id throws.
    ItemGroup& operator[](int groupId) const;

    void RemoveFromAllItemGroups(int goalType);
    /// After the ratios of records were changed.
    void RecalculateTotalRatio();

private:
    std::vector<std::pair<int, std::unique_ptr<ItemGroup>>> _itemGroups;
};
