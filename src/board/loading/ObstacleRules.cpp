/*
 * Checks the obstacles of a level and words the first broken rule as text; an empty string means
 * that no fault was found. FindFault first goes through the items that have no fixed cell, then
 * lets a BoardChecker walk the board. For each item the checker tests the item's own fields before
 * its cell and the cells it covers, so the later steps can rely on the earlier ones. It remembers
 * covered cells, gloves and walls during the whole walk, so that items in distant cells can be
 * compared.
 */
#include "board/loading/ObstacleRules.h"

#include <map>
#include <set>

#include "engine/util/Format.h"
#include "items/ItemType.h"
#include "protocol/level/LevelData.pb.h"

using namespace Data::Level;
using namespace ItemType;

namespace {

/// The layer counts that a kind has pictures for.
struct LayerRange {
    // Both bounds are inclusive.
    int itemType, least, most;
};
// A kind listed here is also refused in refills and random groups, so a new row changes both
// checks. A log starts at 2, since with one layer it would cover no cell besides its own.
constexpr LayerRange LayerRanges[] = {
    {GiantGnomeItem, 1, 4}, {CanTossItem, 1, 10},  {PopsicleItem, 1, 6}, {BirdHouseItem, 1, 5}, {LogItem, 2, 12},
    {StoneItem, 1, 5},      {BillboardItem, 1, 2}, {GloveItem, 1, 99},   {WallItem, 1, 99},
};

bool IsGrouped(int type) { return type == StoneItem || type == BillboardItem || type == WallItem; }
bool IsCover(int type) { return type == IvyItem || type == ChainItem || type == WallItem; }
bool NeedsMainLayer(int type) { return type != PlaceholderItem && type != BubbleItem && !IsCover(type); }

std::string FindFaultOfItem(const ItemData& item) {
    // A count of 0 is taken as one layer, so a log without a count fails against its least of 2.
    const int type = item.itemtype(), layers = std::max(item.layercount(), 1);
    for (const LayerRange& range : LayerRanges)
        if (range.itemType == type && (layers < range.least || layers > range.most))
            return Format("has {0} layers", layers);
    const bool isDirected = type == LogItem || type == GloveItem;
    // CoveredCells derives its offsets from the direction, so a slanted one must be refused before
    // FindFaultInCell asks for them.
    if (isDirected && DirectionExtensions::OrthogonalIndex(Direction(item.orientation())) < 0)
        return "has no straight direction";
    if ((type == GloveItem || type == WallItem) && item.color() == 0) return "has no colour";
    // Each layer needs a colour, and a 0 anywhere in the list fails too: with 3 layers, both {1,
    // 2} and {1, 2, 3, 0} are refused.
    if (type == PopsicleItem && (item.colorarray_size() < layers || std::ranges::count(item.colorarray(), 0) > 0))
        return "lacks the colour of a bottle";
    if (type == WallItem && item.itemgroupid() == 0) return "has no group";
    return {};
}

class BoardChecker {
public:
    // The checker keeps a reference to the level and pointers into it, so the level must outlive
    // it.
    explicit BoardChecker(const LevelData& level) : _level(level) {}

    std::string FindFault() {
        for (int x = 0; x < _level.width(); ++x) {
            for (int y = 0; y < _level.height(); ++y) {
                const CellData* const cell = CellAt({x, y});
                if (!cell) continue;
                for (const ItemData& item : cell->itemdata())
                    if (const std::string fault = FindFaultInCell(item, {x, y}); !fault.empty())
                        return Format("{0} in cell ({1}, {2}) {3}", ItemTypeExtensions::ToItemName(item.itemtype()), x,
                                      y, fault);
            }
        }
        return {};
    }

private:
    /// Returns null for holes and outside the board.
    const CellData* CellAt(GridPoint place) const {
        // Covered cells may lie past the edge, so the bounds are tested before the columns are
        // indexed.
        if (place.x < 0 || place.x >= _level.width() || place.y < 0 || place.y >= _level.height()) return nullptr;
        const CellData& cell = _level.columndata(place.x).celldata(place.y);
        return cell.exist() ? &cell : nullptr;
    }

    static auto CountMainItems(const CellData& cell) {
        return std::ranges::count_if(cell.itemdata(),
                                     [](const ItemData& item) { return NeedsMainLayer(item.itemtype()); });
    }

    std::string FindFaultInCell(const ItemData& item, GridPoint place) {
        if (std::string fault = FindFaultOfItem(item); !fault.empty()) return fault;
        // Walls leave here because they are covers: a main item in the same cell is no clash for
        // them.
        if (item.itemtype() == WallItem) return FindFaultOfWall(item, *CellAt(place));
        if (item.itemtype() == GloveItem && !_gloves.insert({item.color(), item.variation()}).second)
            return "has the colour and order of another";  // only one of them would ever be filled
        const std::vector<GridPoint> covered = ObstacleRules::CoveredCells(item);
        // The count includes the item itself, so a clash starts at 2.
        if ((!covered.empty() || IsGrouped(item.itemtype())) && CountMainItems(*CellAt(place)) > 1)
            return "shares its cell";
        for (const GridPoint offset : covered) {
            const GridPoint other = place + offset;
            if (!CellAt(other)) return "sticks out of the board";
            // Here the item itself isn't counted, so one main item is already a clash. The set
            // catches large items that meet in an otherwise empty cell: 2x2 items at (0, 1) and
            // (1, 0) both cover (1, 1), and the second insert fails.
            if (CountMainItems(*CellAt(other)) > 0 || !_covered.insert({other.x, other.y}).second)
                return "overlaps another item";
        }
        return {};
    }

    /// A wall is drawn by its group, but collects and explodes by its colour and order.
    std::string FindFaultOfWall(const ItemData& item, const CellData& cell) {
        if (std::ranges::count_if(cell.itemdata(), [](const ItemData& other) { return IsCover(other.itemtype()); }) > 1)
            return "shares its cell";
        // emplace keeps an existing entry, so each wall is compared with the first one met in its
        // group. That first wall is compared with itself and passes.
        const ItemData& first = *_firstOfWall.emplace(item.itemgroupid(), &item).first->second;
        return item.color() == first.color() && item.variation() == first.variation()
                   ? ""
                   : "differs from its group in colour or order";
    }

    const LevelData& _level;
    std::set<std::pair<int, int>> _covered;
    std::set<std::pair<int, int>> _gloves;        // colour and order
    std::map<int, const ItemData*> _firstOfWall;  // by group id
};

/// Refills and random groups can't say where an item will stand. Only keys and totems are large and may still fall in.
std::string FindFaultOfUnplaced(const ItemData& item) {
    const int type = item.itemtype();
    const bool hasShape = std::ranges::count(LayerRanges, type, &LayerRange::itemType) > 0;
    return hasShape ? ItemTypeExtensions::ToItemName(type) + " is in a refill or a random group" : "";
}

}  // namespace

std::vector<GridPoint> ObstacleRules::CoveredCells(const ItemData& item) {
    const auto direction = Direction(item.orientation());
    const GridPoint step = DirectionExtensions::GridVector(direction);
    std::vector<GridPoint> cells;
    switch (item.itemtype()) {
        case GiantGnomeItem:
        case CanTossItem:
        case PopsicleItem:
        // The item's own cell is the corner of the 2x2 block with the lowest x and y.
        case BirdHouseItem: return {{0, 1}, {1, 0}, {1, 1}};
        case TotemItem:
        case GiantKeyItem: return {{0, 1}};
        case GloveItem: return {DirectionExtensions::IsHorizontal(direction) ? GridPoint{1, 0} : GridPoint{0, 1}};
        case LogItem:
            // The layer count of a log is its length in cells. Counting starts at 1 to leave out
            // its own cell: 4 layers and a step of (1, 0) give (1, 0), (2, 0) and (3, 0).
            for (int i = 1; i < item.layercount(); ++i) cells.push_back({i * step.x, i * step.y});
    }
    return cells;
}

std::string ObstacleRules::FindFault(const LevelData& levelData) {
    std::vector<const ItemData*> unplaced;
    for (const ColumnData& column : levelData.columndata()) {
        for (const ItemData& item : column.predefinedfillcolumndata()) unplaced.push_back(&item);
        unplaced.push_back(&column.autofillcolumndata());
    }
    for (const GroupData& group : levelData.groupdata())
        for (const ItemRatioData& candidate : group.itemratiodata()) unplaced.push_back(&candidate.itemdata());
    for (const ItemData* const item : unplaced)
        if (std::string fault = FindFaultOfUnplaced(*item); !fault.empty()) return fault;
    // Each call gets a new checker, so nothing remembered from another level can cause a clash.
    return BoardChecker(levelData).FindFault();
}
