#include "play_levels/BoardAudit.h"

#include <cstring>
#include <unordered_set>

#include "app/pool/Pooling.h"
#include "board/StateService.h"
#include "board/fall/LevelFillService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "engine/util/Format.h"
#include "items/CeilItem.h"
#include "items/FloorItem.h"
#include "items/obstacles/covers/IceItem.h"
#include "level/strategies/LevelStrategyService.h"

static void CheckLocks(const StateService& state, std::string& faults) {
    const std::pair<const char*, const LockCounter&> locks[] = {
        {"main loop", state.MainLoopLock},
        {"logic", state.LogicLock},
        {"fall", state.FallLock},
        {"input", state.InputLock},
        {"win", state.WinLock},
        {"shuffle", state.ShuffleAnimationActiveLock},
        {"directors favor", state.DirectorsFavorWillBeThrownLock},
    };
    for (const auto& [name, lock] : locks)
        if (lock.Count() != 0) faults += Format("the {0} lock is at {1}\n", name, lock.Count());
}

static std::string Named(const ItemBase* item) {
    return item ? ", " + ItemTypeExtensions::ToItemName(item->ItemType) : ", none";
}

static void CheckCell(const Cell& cell, std::unordered_set<const ItemBase*>& seen, std::string& faults) {
    const auto report = [&](const std::string& what) {
        faults += Format("cell ({0}, {1}): {2}\n", cell.Coordinate.x, cell.Coordinate.y, what);
    };
    const int wallLocks = cell.CeilItem() && cell.CeilItem()->ItemType == ItemType::WallItem;
    if (cell.FallLockCounter.Count() != wallLocks || cell.FallLockInclusiveCounter.Count() != 0)
        report("holds a fall lock" + Named(cell.LogicalItemWithoutCeilItem()));
    if (cell.Reserved) report("is reserved");
    if (cell.PhysicalItemWithoutCeilItem() != cell.LogicalItemWithoutCeilItem())
        report("two items claim it" + Named(cell.LogicalItemWithoutCeilItem()) +
               Named(cell.PhysicalItemWithoutCeilItem()));
    for (ItemBase* item : {cell.LogicalItemWithoutCeilItem(), static_cast<ItemBase*>(cell.FloorItem()),
                           static_cast<ItemBase*>(cell.CeilItem())})
        for (; item; item = item->ChildItem()) {
            seen.insert(item);
            if (const auto* const ice = dynamic_cast<const IceItem*>(item)) seen.insert(ice->TargetItem());
            if (item->Reserved()) report("holds a reserved item" + Named(item));
            if (item->IsPlaceholderItem && !item->MasterItem()->LogicalCell())
                report("holds a placeholder without its item");
            if (!item->Object()->IsActive() && !wallLocks) report("holds a hidden item" + Named(item));
            const char* const state = !item->IsAlive()        ? "destroyed"
                                      : item->IsInPool        ? "pooled"
                                      : item->Removed         ? "removed"
                                      : item->WillBeRemoved() ? "doomed"
                                                              : nullptr;
            if (state) report(Format("holds the {0} item {1}", state, ItemTypeExtensions::ToItemName(item->ItemType)));
        }
}

/// On a resting board an empty cell lies below something that can't fall, or in a column without refill.
static void CheckEmptyCell(Cell& cell, std::string& faults) {
    if (cell.LogicalItemWithoutCeilItem() || cell.FallLockCounter.IsLocked()) return;
    const auto report = [&](const std::string& what) {
        faults += Format("cell ({0}, {1}) is empty, although {2}\n", cell.Coordinate.x, cell.Coordinate.y, what);
    };
    for (int y = cell.Coordinate.y + 1; y < cell.Grid.Height; ++y) {
        const Cell& above = *cell.Grid.Item(cell.Coordinate.x, y);
        if (above.FallLockCounter.IsLocked()) return;  // a wall stands there
        if (ItemBase* const item = above.LogicalItemWithoutCeilItem()) {
            if (item->ItemFall->CanFall(cell)) report(ItemTypeExtensions::ToItemName(item->ItemType) + " could fall");
            return;
        }
    }
    if (LevelFillService::Instance().HasFillItem(cell.Coordinate.x)) report("the refill could enter");
}

/// The ring of two magnets still fades when the board has come to rest; `FindLeftEffects` finds what stays.
static bool IsEffect(const ItemBase& item) { return ItemTypeExtensions::IsSpecialCombo(item.ItemType); }

/// The upper half of a tall item has no cell in the top row, or right below a hole that it fell through.
static bool SticksOut(const ItemBase& item, const Grid& grid) {
    if (!item.IsPlaceholderItem) return false;
    const Cell* const cell = item.LogicalCell();
    return cell ? !cell->Exist : item.GetLocalPosition().y >= float(grid.Height);
}

std::string BoardAudit::FindFaults(const Grid& grid) {
    std::string faults;
    CheckLocks(StateService::Instance(), faults);
    std::unordered_set<const ItemBase*> seen;
    const bool hasFalls = LevelStrategyService::Instance().HasFallAndFill();
    for (Cell* const cell : grid.ExistingCells) {
        CheckCell(*cell, seen, faults);
        if (hasFalls) CheckEmptyCell(*cell, faults);
    }
    for (const ItemBase* const item : grid.Container->GetComponentsBelow<ItemBase>(Inactive::Include))
        if (!seen.contains(item) && !IsEffect(*item) && !SticksOut(*item, grid) &&
            !LevelFillService::Instance().IsWaiting(*item))
            faults += Format("{0} stands nowhere, drawn at ({1}, {2}){3}\n",
                             ItemTypeExtensions::ToItemName(item->ItemType), item->Object()->LocalPosition().x,
                             item->Object()->LocalPosition().y, item->Removed ? ", removed" : "");
    return faults;
}

std::string BoardAudit::FindOvertaking(const Grid& grid) {
    constexpr float leastDistance = 0.6f;  // a stopped item snaps to its cell, and may touch the next for a frame
    for (int x = 0; x < grid.Width; ++x) {
        const ItemBase* below = nullptr;
        for (int y = 0; y < grid.Height; ++y) {
            const ItemBase* const item = grid.Item(x, y)->LogicalItemWithoutCeilItem();
            if (!item || item->IsPlaceholderItem || item->ItemType == ItemType::InvisibleItem || !item->CanFall())
                continue;
            const bool falls = item->ItemFall->IsFalling() || (below && below->ItemFall->IsFalling());
            if (below && falls && item->GetLocalPosition().y - below->GetLocalPosition().y < leastDistance)
                return Format("{0} and {1} fall through each other at ({2}, {3})\n",
                              ItemTypeExtensions::ToItemName(below->ItemType),
                              ItemTypeExtensions::ToItemName(item->ItemType), x, y);
            below = item;
        }
    }
    return "";
}

std::string BoardAudit::FindLeftEffects(const Grid& grid) {
    std::string faults;
    for (int i = 0; i < grid.ParticleContainer->ChildCount(); ++i)
        faults += grid.ParticleContainer->Child(i)->Name() + " is left\n";
    for (const ItemBase* const item : grid.Container->GetComponentsBelow<ItemBase>(Inactive::Include))
        if (IsEffect(*item)) faults += ItemTypeExtensions::ToItemName(item->ItemType) + " is left\n";
    VisitRoots([&](const SceneObject& root) {
        for (const IPoolable* const object : root.GetComponentsBelow<IPoolable>(Inactive::Include)) {
            const bool isLent = object->Source && !object->IsInPool;  // spawned, and neither idle nor a template
            if (isLent && !object->PooledObject()->IsBelow(grid.Container.Get()))
                faults += object->PooledObject()->Name() + " is lent and not on the board\n";
        }
    });
    return faults;
}

uint64_t BoardAudit::Checksum(const Grid& grid) {
    uint64_t sum = 14695981039346656037u;
    const auto add = [&](auto value) {
        unsigned char bytes[sizeof value];
        std::memcpy(bytes, &value, sizeof value);
        for (const unsigned char byte : bytes) sum = (sum ^ byte) * 1099511628211u;
    };
    const StateService& state = StateService::Instance();
    for (const LockCounter* lock : {&state.LogicLock, &state.FallLock, &state.InputLock, &state.MainLoopLock})
        add(lock->Count());
    for (const Cell* cell : grid.ExistingCells) {
        add(cell->FallLockCounter.Count());
        for (const ItemBase* item :
             {static_cast<const ItemBase*>(cell->LogicalItemWithoutCeilItem()),
              static_cast<const ItemBase*>(cell->FloorItem()), static_cast<const ItemBase*>(cell->CeilItem())}) {
            add(item ? item->ItemType : -2);
            if (!item) continue;
            add(int(item->MatchType));
            add(item->LayerCount());
            add(item->Object()->LocalPosition().x);
            add(item->Object()->LocalPosition().y);
        }
    }
    return sum;
}
