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

    /// Throws if the id is already taken.
    ItemGroup& RegisterItemGroup(int groupId, std::unique_ptr<ItemGroup> group);
    bool HasItemGroupRegistered(int groupId) const { return Find(groupId) != nullptr; }
    /// Returns null for an unknown id.
    ItemGroup* Find(int groupId) const;
    /// An unknown id throws.
    ItemGroup& operator[](int groupId) const;

    void RemoveFromAllItemGroups(int goalType);
    /// Call after changing the ratios of records.
    void RecalculateTotalRatio();

private:
    std::vector<std::pair<int, std::unique_ptr<ItemGroup>>> _itemGroups;
};
