/*
 * Turns the selected level's data into cells, random item groups and starting items. BuildLevel
 * adjusts a fresh copy of the data before the grid reads it, so size and cells follow the adjusted
 * values. GroupResolver flattens groups that name other groups into plain weighted records, under
 * one limit shared by a whole call of CreateItemGroups. The grid container is static and reused:
 * each new grid only moves and resizes it.
 */
#include "board/loading/LevelBuilder.h"

#include <numeric>
#include <set>
#include <stdexcept>

#include "analytics/ab_tests/variants/LevelMovesAbTestService.h"
#include "app/log/LogManager.h"
#include "app/random/RandomService.h"
#include "board/Level.h"
#include "board/goals/GoalTypeCountService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/loading/LevelDataService.h"
#include "engine/input/Input.h"
#include "items/ItemBase.h"
#include "items/ItemGroupManager.h"
#include "level/GamePlayArea.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/LevelData.pb.h"

using namespace Data::Level;

/// The limit for all groups together, since groups that contain each other multiply.
static constexpr int MaxGroupItems = 20'000;

void LevelBuilder::BuildLevel() {
    LevelDataService& levelDataService = LevelDataService::Instance();
    if (!levelDataService.SelectedLevelData()) throw std::logic_error("no level is selected");
    // Replaces the data object, so the pointer must be fetched again afterwards. Without the fresh
    // copy, the adjustments below would be applied on top of those from the last build.
    levelDataService.RenewSelectedLevelData();
    ::Level& level = ::Level::Instance();
    level.Data = levelDataService.SelectedLevelData();
    if (LevelMovesAbTestService* moves = LevelMovesAbTestService::Find())
        moves->TryUpdateLevelDataWithAbTestValues(*level.Data);
    LevelStrategyService::Instance().UpdateLevelData(*level.Data);
    level.Grid = CreateGrid(*level.Data);
    level.Initialize();
    LogManager::LogInfo(LogTag::Level, "Level built: " + levelDataService.SelectedLevelInfo());
    LevelStrategyService::Instance().CreateBorder();
}

std::unique_ptr<Grid> LevelBuilder::CreateGrid(const LevelData& levelData) {
    // Flattened column by column: with 12 rows, cell (2, 3) lands at index 2 * 12 + 3 = 27. This
    // holds only if each column lists exactly `height` cells.
    std::vector<bool> existing;
    for (const ColumnData& column : levelData.columndata())
        for (const CellData& cell : column.celldata()) existing.push_back(cell.exist());
    return std::make_unique<Grid>(levelData.width(), levelData.height(), existing, CreateGridContainer(levelData));
}

SceneObject* LevelBuilder::CreateGridContainer(const LevelData& levelData) {
    if (!_gridContainer) {
        _gridContainer = CreateObject(GridContainerName);
        _gridContainer->AddComponent<BoxCollider>();
        _gridContainer->AddComponent<GamePlayArea>();
    }
    // Centred on the level's container; touchable exactly where cells may be.
    const Vec2 size(float(levelData.width()), float(levelData.height())), corner = Vec2(0.5f, 0.5f) - size / 2;
    // For a 9 x 12 board the corner is (-4, -5.5). The collider's offset of (4, 5.5) cancels it,
    // so the touch area stays centred on the level container. Within the grid container it spans
    // -0.5 to 8.5 by -0.5 to 11.5, one unit square around each whole coordinate.
    _gridContainer->SetParent(::Level::Instance().LevelContainer.Get(), Keep::Nothing);
    _gridContainer->SetLocalPosition(Vec3(corner));
    auto* const collider = _gridContainer->GetComponent<BoxCollider>();
    collider->SetOffset(-corner);
    collider->SetSize(size);
    return _gridContainer.Get();
}

void LevelBuilder::DestroyGridContainer() { ::Destroy(_gridContainer.Get()); }

// ---- groups ----

/// The colours of all cubes that the file names.
static std::vector<int> CubeColors(const LevelData& levelData) {
    std::set<int> colors;
    const auto add = [&](const ItemData& item) {
        if (item.itemtype() == ItemType::CubeItem) colors.insert(item.color());
    };
    for (const ColumnData& column : levelData.columndata()) {
        for (const CellData& cell : column.celldata())
            std::for_each(cell.itemdata().begin(), cell.itemdata().end(), add);
        std::for_each(column.predefinedfillcolumndata().begin(), column.predefinedfillcolumndata().end(), add);
        add(column.autofillcolumndata());
    }
    // Direct candidates are enough: a nested group has its own entry in this list.
    for (const GroupData& group : levelData.groupdata())
        for (const ItemRatioData& candidate : group.itemratiodata()) add(candidate.itemdata());
    return {colors.begin(), colors.end()};
}

namespace {

/// Fills the groups of one attempt with their randomly chosen candidates.
class GroupResolver {
public:
    GroupResolver(const LevelData& levelData, ItemGroupManager& groups)
        : _levelColors(CubeColors(levelData)), _groups(groups) {
        for (const GroupData& group : levelData.groupdata()) _files.emplace(group.groupid(), &group);
    }

    ItemGroup& Resolve(int groupId) {
        if (ItemGroup* const known = _groups.Find(groupId))
            return *known;  // may be incomplete if groups contain each other
        // Registered before it is filled. If A names B and B names A, the inner call finds A above
        // and returns it as far as it is filled, instead of recursing forever.
        ItemGroup& group = _groups.RegisterItemGroup(groupId, std::make_unique<ItemGroup>(_levelColors));
        const auto file = _files.find(groupId);
        if (file == _files.end()) return group;

        const GroupData& data = *file->second;
        std::vector<int> candidates(size_t(data.itemratiodata_size()));
        std::iota(candidates.begin(), candidates.end(), 0);
        RandomService::Instance().Shuffle(candidates);
        // Keeps the first indexes of the shuffled order: 3, 0, 4, 1, 2 with a count of 2 leaves
        // candidates 3 and 0. The clamp stops a negative count from becoming a huge size, and a
        // large one from padding the list with index 0.
        candidates.resize(size_t(std::clamp(data.selectablecount(), 0, data.itemratiodata_size())));
        for (const int index : candidates) {
            const ItemRatioData& candidate = data.itemratiodata(index);
            if (candidate.itemdata().itemtype() == ItemType::GroupItem)
                FoldIn(Resolve(candidate.itemdata().groupid()), group, candidate.ratio());
            else
                Add(group, candidate.itemdata(), candidate.ratio());
        }
        return group;
    }

private:
    /// The inner group's records together weigh as much as the candidate that names it.
    void FoldIn(const ItemGroup& inner, ItemGroup& group, float ratio) {
        // An empty group or one with only zero ratios has no weight to share out, and would cause
        // a division by zero below.
        if (inner.TotalRatio <= 0) return;
        // With ratio 2 and inner records of 1 and 3, the share is 0.5 and the records enter as 0.5
        // and 1.5, again 2 together. It is fixed before the loop, since a group folded into itself
        // changes while it is read.
        const float share = ratio / inner.TotalRatio;
        const size_t count = inner.ItemRatioList.size();  // a group that contains itself grows during the loop
        for (size_t i = 0; i < count && _room > 0; ++i) {
            // A copy, because adding to the same group may move the list that a reference would
            // point into.
            const ItemRatioData record = inner.ItemRatioList[i];
            Add(group, record.itemdata(), record.ratio() * share);
        }
    }

    // Nesting grows fast: if each group names the next one twice, 20 steps turn one record into
    // over a million. The error is logged once, when the last place is used; later calls return at
    // the first line.
    void Add(ItemGroup& group, const ItemData& itemData, float ratio) {
        if (_room == 0) return;
        group.AddItemRatio(itemData, ratio);
        if (--_room == 0)
            LogManager::LogError(LogTag::Level, "The item groups of this level hold too much: the rest is left out.");
    }

    const std::vector<int> _levelColors;
    ItemGroupManager& _groups;
    std::map<int, const GroupData*> _files;
    int _room = MaxGroupItems;
};

}  // namespace

std::unique_ptr<ItemGroupManager> LevelBuilder::CreateItemGroups(const LevelData& levelData) {
    auto itemGroupManager = std::make_unique<ItemGroupManager>();
    GroupResolver resolver(levelData, *itemGroupManager);
    // Groups already resolved through another one are returned as they are, so each is drawn once
    // per call.
    for (const GroupData& group : levelData.groupdata()) resolver.Resolve(group.groupid());
    return itemGroupManager;
}

void LevelBuilder::CreateInitialItems(Grid& grid, const LevelData& levelData) {
    ItemBuilder& itemBuilder = ItemBuilder::Instance();
    for (Cell* cell : grid.ExistingCells) {
        for (const ItemData& itemData :
             levelData.columndata(cell->Coordinate.x).celldata(cell->Coordinate.y).itemdata()) {
            if (itemData.itemtype() == ItemType::PlaceholderItem) continue;
            ItemBase* const item = itemBuilder.CreateItemInCell(*cell, itemData);
            // Null means that no item was created. An item that got its place has a logical cell;
            // one without it is taken off its goal's count before it is destroyed, or the goal
            // would include an item that isn't on the board.
            if (!item || item->LogicalCell()) continue;
            // The cell is occupied, so discard the item; nothing else would.
            GoalTypeCountService::Instance().DecreaseGoalType(item->GoalType);
            item->DestroyItem();
        }
    }
}
