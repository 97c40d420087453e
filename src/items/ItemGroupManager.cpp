/*
 * Keeps item groups in a vector of id and group pairs, finds them by a linear scan, and passes
 * goal removals and recounts on to each group.
 */
#include "items/ItemGroupManager.h"

#include <stdexcept>

ItemGroup& ItemGroupManager::RegisterItemGroup(int groupId, std::unique_ptr<ItemGroup> group) {
    if (Find(groupId)) throw std::invalid_argument("item group registered twice: " + std::to_string(groupId));
    // The group lives on the heap, so the returned reference stays valid when the vector grows.
    // `group` must not be null, as it is dereferenced here.
    return *_itemGroups.emplace_back(groupId, std::move(group)).second;
}

ItemGroup* ItemGroupManager::Find(int groupId) const {
    for (const auto& [id, group] : _itemGroups)
        if (id == groupId) return group.get();
    return nullptr;
}

ItemGroup& ItemGroupManager::operator[](int groupId) const {
    if (ItemGroup* const group = Find(groupId)) return *group;
    throw std::out_of_range("no item group " + std::to_string(groupId));
}

void ItemGroupManager::RemoveFromAllItemGroups(int goalType) {
    for (const auto& [id, group] : _itemGroups) group->RemoveItemRatio(goalType);
}

void ItemGroupManager::RecalculateTotalRatio() {
    for (const auto& [id, group] : _itemGroups) group->RecalculateTotalRatio();
}
