/*
 * Explodes all parts of a group together once the group is started. Parts are registered under
 * their group id, PrepareExplosionOrder numbers them by distance from a cell, and StartExplosion
 * sorts them by that number and hands them to the subclass. Billboards execute all parts in one
 * go, stones in timed waves. The numbers must be set before the start, because preparing a started
 * group does nothing.
 */
#include "board/obstacles/GroupExplosionController.h"

#include "board/StateService.h"
#include "board/grid/Cell.h"
#include "items/obstacles/groups/BillboardItem.h"
#include "items/obstacles/groups/StoneItem.h"

// The first part of an id creates its group.
void GroupExplosionController::Register(GroupedItem& item) { _groups[item.GroupId()].Items.push_back(&item); }

GroupExplosionController::Group* GroupExplosionController::FindGroup(int groupId) {
    const auto found = _groups.find(groupId);
    return found == _groups.end() ? nullptr : &found->second;
}

void GroupExplosionController::PrepareExplosionOrder(Cell* cell, int order, int groupId) {
    const Group* const group = FindGroup(groupId);
    if (!group || group->IsExecutionStarted) return;
    // Breadth first, so the first number that a part gets is its shortest distance.
    std::vector<Cell*> ring{cell};
    for (; !ring.empty(); ++order) {
        std::vector<Cell*> next;
        for (const Cell* const reached : ring) {
            GroupedItem* const part = reached ? PartIn(*reached) : nullptr;
            // A part that already has an equal or smaller number stops the flood, which also ends
            // it on loops. Numbers can still fall: in a row of three numbered 1, 0, 1, a second
            // call from the left part with order 0 makes it 0 and stops at the middle.
            if (!part || part->GroupId() != groupId || order >= part->ExplosionOrder) continue;
            part->ExplosionOrder = order;
            next.insert(next.end(), reached->MatchNeighbors.begin(), reached->MatchNeighbors.end());
        }
        ring = std::move(next);
    }
}

void GroupExplosionController::StartExplosion(int groupId) {
    Group* const group = FindGroup(groupId);
    // The flag is set while it is tested, so a second call for the same group has no effect.
    if (!group || std::exchange(group->IsExecutionStarted, true)) return;
    auto& parts = group->Items;
    // The sort dereferences the parts, and Explode may rely on a live first one, so dead
    // references are removed here.
    std::erase_if(parts, [](const Ref<GroupedItem>& part) { return !part; });
    std::stable_sort(parts.begin(), parts.end(),
                     [](const auto& a, const auto& b) { return a->ExplosionOrder < b->ExplosionOrder; });
    if (!parts.empty()) Explode(*group);
}

void GroupExplosionController::Execute(GroupedItem& part) {
    part.TryExecute(ExecuteBy(ExecuteType::Self, ExecuteClass::Automated));
}

// ---- billboards ----

GroupedItem* BillboardItemControllerService::PartIn(const Cell& cell) const {
    return dynamic_cast<BillboardItem*>(cell.LogicalItem());
}

// Only answers whether the group is ready: each living part is down to its last layer. Parts that
// are gone do not hold the group back.
bool BillboardItemControllerService::CheckExplosion(int groupId) {
    const Group* const group = FindGroup(groupId);
    return group && !group->IsExecutionStarted &&
           std::all_of(group->Items.begin(), group->Items.end(),
                       [](const Ref<GroupedItem>& part) { return !part || part->LayerCount() == 1; });
}

void BillboardItemControllerService::Explode(Group& group) {
    for (const Ref<GroupedItem>& part : group.Items)
        if (part) Execute(*part);
    group.Items.clear();
}

// ---- stones ----

GroupedItem* StoneItemControllerService::PartIn(const Cell& cell) const {
    return dynamic_cast<StoneItem*>(cell.LogicalItemWithoutCeilItem());
}

int StoneItemControllerService::GetMostDamagedLayerCount(int groupId) {
    // This value is also the result for an unknown group or one without living parts.
    int least = INT32_MAX;
    if (const Group* const group = FindGroup(groupId))
        for (const Ref<GroupedItem>& part : group->Items)
            if (part) least = std::min(least, part->LayerCount());
    return least;
}

void StoneItemControllerService::Explode(Group& group) {
    const int groupId = group.Items.front()->GroupId();
    // The task works on its own copy of the parts, since the group may change during the waits.
    // The logic lock is held until the routine ends.
    ScopeManager::LevelSessionScope()->CreateTask([this, groupId, parts = group.Items]() -> Routine {
        const auto logic = StateService::Instance().LogicLock.Hold();
        static_cast<StoneItem&>(*parts.front()).SetFirstExplodedItem();
        int wave = 0;
        for (const Ref<GroupedItem>& part : parts) {
            // Waits once for each change of number, not for each step: orders 0, 0, 1, 3 give two
            // parts at once, a pause, one part, a pause and the last.
            if (part && part->ExplosionOrder != wave) {
                wave = part->ExplosionOrder;
                co_await Seconds(WaveInterval);
            }
            if (part) Execute(*part);
        }
        // Looked up again by id, because a pointer taken before the waits might no longer be
        // valid.
        if (Group* const exploded = FindGroup(groupId)) exploded->Items.clear();
    });
}
