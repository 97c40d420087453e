#pragma once

#include <map>
#include <vector>

#include "app/scopes/ServiceScope.h"
#include "app/util/Direction.h"
#include "board/obstacles/ItemControllerService.h"

class BillboardItem;
class Cell;
class GroupedItem;
class StoneItem;

/// Tracks the parts of each group. When a group breaks, its parts go off in order of their distance, through the group,
/// from the part that was hit.
class GroupExplosionController : public ItemControllerService {
public:
    void Register(GroupedItem& item);
    /// Call before `StartExplosion`.
    void PrepareExplosionOrder(Cell* cell, int order, int groupId);
    /// Call once per group.
    void StartExplosion(int groupId);

    void Update() override {}
    void Reset() override { _groups.clear(); }

protected:
    struct Group {
        bool IsExecutionStarted = false;
        std::vector<Ref<GroupedItem>> Items;
    };
    Group* FindGroup(int groupId);
    /// Returns this controller's part in that cell, or null.
    virtual GroupedItem* PartIn(const Cell& cell) const = 0;
    /// Sets off the parts, which are sorted, and empties the group's list after the last one.
    virtual void Explode(Group& group) = 0;
    static void Execute(GroupedItem& part);

private:
    std::map<int, Group> _groups;
};

/// The parts go off all at once, each after the ones before it.
class BillboardItemControllerService final : public GroupExplosionController,
                                             public GamePlayScoped<BillboardItemControllerService> {
public:
    BillboardItemControllerService() { RegisterWithGameManager(); }
    int GetUpdateOrder() const override { return ItemControllerServiceManager::BillboardItemControllerServiceOrder; }
    /// True if every part is down to one layer and the explosion hasn't started.
    bool CheckExplosion(int groupId);

protected:
    GroupedItem* PartIn(const Cell& cell) const override;
    void Explode(Group& group) override;
};

/// The parts go off in waves.
class StoneItemControllerService final : public GroupExplosionController,
                                         public GamePlayScoped<StoneItemControllerService> {
public:
    static constexpr float WaveInterval = 0.1f;

    StoneItemControllerService() { RegisterWithGameManager(); }
    int GetUpdateOrder() const override { return ItemControllerServiceManager::StoneItemControllerServiceOrder; }
    int GetMostDamagedLayerCount(int groupId);

protected:
    GroupedItem* PartIn(const Cell& cell) const override;
    void Explode(Group& group) override;
};
