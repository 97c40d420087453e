/*
 * Builds a level from a seed: first sizes, refill groups and goals, then each cell, and last the
 * large and grouped obstacles, which replace what the cells already hold. All choices draw from
 * one generator, so adding, removing or moving a draw changes the boards that existing seeds give.
 * Cells under large and grouped obstacles are remembered, which keeps these from overlapping. A
 * level in which the loading rules find a fault ends in an exception instead of being returned.
 */
#include "play_levels/RandomLevel.h"

#include <random>

#include "board/goals/GoalType.h"
#include "board/loading/LevelDataRules.h"
#include "board/loading/ObstacleRules.h"
#include "items/ItemType.h"
#include "protocol/level/LevelData.pb.h"

using namespace Data::Level;

namespace {

using namespace ItemType;

/// These may also fall in from above.
constexpr int LooseObstacles[] = {BalloonItem,    CrateItem,       LanternItem, ColorBalloonItem, GnomeItem,
                                  ColorCrateItem, PomegranateItem, FlowerItem,  JarItem,          PiggyItem,
                                  OysterItem,     MailboxItem,     BirdItem,    SoapItem};
// These are placed on the starting board only; the refill draws from the loose ones.
constexpr int FixedObstacles[] = {IceItem, PopcornItem, CannonItem, IvyBasketItem};
constexpr int LargeObstacles[] = {GiantGnomeItem, CanTossItem, PopsicleItem, BirdHouseItem, BirdHouseItem,
                                  LogItem,        GloveItem,   TotemItem,    GiantKeyItem};
constexpr int GroupedObstacles[] = {StoneItem, BillboardItem, WallItem};
// The group ids that link cells and column refills to the records made in AddGroups.
enum Group { Cubes = 1, Anything };

// Makes one level. The taken cells and the object count carry over from one obstacle to the next,
// so each level needs a new instance.
class Maker {
public:
    explicit Maker(uint32_t seed) : _chance(seed) {}

    std::shared_ptr<LevelData> Make() {
        auto level = std::make_shared<LevelData>();
        // The width is 5 to 9, the height 5 to 10, and there are 3 to 6 colours. The crowd is the
        // percentage of cells that get an obstacle, from 0 to 29.
        const int width = 5 + Choose(5), height = 5 + Choose(6), colors = 3 + Choose(4), crowd = Choose(30);
        level->set_levelno(1000);
        level->set_width(width);
        level->set_height(height);
        level->set_move(10 + Choose(40));
        level->add_planemachinetargets(6 + Choose(5));  // with a lower target, planes would keep earning more planes
        AddGroups(*level, colors);
        AddGoals(*level);
        for (int x = 0; x < width; ++x) {
            ColumnData& column = *level->add_columndata();
            for (int y = 0; y < height; ++y) {
                CellData& cell = *column.add_celldata();
                // One cell in eight becomes a hole, but the corner always exists, so the board is
                // never without cells.
                cell.set_exist((x == 0 && y == 0) || Choose(8) > 0);
                if (cell.exist()) FillCell(cell, crowd);
            }
            // Two columns in three refill with cubes alone, the others with anything.
            column.mutable_autofillcolumndata()->set_groupid(Choose(3) ? Cubes : Anything);
        }
        // This has to follow the loop above, because placing looks up finished cells. Large
        // obstacles come first, while nothing is taken yet.
        for (int i = Choose(5); i > 0; --i) TryAddLargeObstacle(*level);
        for (int i = Choose(4); i > 0; --i) AddGroupedObstacle(*level);
        if (const std::string fault = LevelDataRules::FindFault(*level); !fault.empty()) throw std::logic_error(fault);
        LevelDataRules::Complete(*level);
        return level;
    }

private:
    // Returns 0 to count - 1, so the count must be at least 1.
    int Choose(int count) { return std::uniform_int_distribution<int>(0, count - 1)(_chance); }

    template <size_t Count> int AnyOf(const int (&types)[Count]) { return types[Choose(int(Count))]; }

    // Fills in the same fields for every type. Callers that need other layers or variations
    // overwrite them afterwards.
    void WriteObstacle(ItemData& record, int type) {
        record.set_itemtype(type);
        record.set_color(1 + Choose(3));
        record.set_variation(Choose(2));
        record.set_orientation(1 + 2 * Choose(4));
        record.set_layercount(type == OysterItem ? 4 : 1 + Choose(3));
    }
    // Takes one of four consecutive type numbers from RocketItem on, so it depends on how the item
    // types are numbered.
    void WriteSpecialItem(ItemData& record) {
        record.set_itemtype(RocketItem + Choose(4));
        if (record.itemtype() == MagnetItem) record.set_color(1 + Choose(3));
        if (record.itemtype() == RocketItem) record.set_orientation(Choose(2));
    }

    // The main item always comes first, and cage, bubble, ivy or chain follow it;
    // AddGroupedObstacle relies on this order. With a crowd of 20, a cell gets an obstacle in 20
    // cases of 100, a special item in 10 and a cube in 70.
    void FillCell(CellData& cell, int crowd) {
        ItemData& main = *cell.add_itemdata();
        const int kind = Choose(100);
        if (kind < crowd)
            WriteObstacle(main, Choose(3) ? AnyOf(LooseObstacles) : AnyOf(FixedObstacles));
        else if (kind < crowd + 10)
            WriteSpecialItem(main);
        else
            main.set_groupid(Cubes);
        if (Choose(8) == 0) {
            ItemData& cage = *cell.add_itemdata();
            cage.set_itemtype(CageItem);
            cage.set_layercount(1 + Choose(2));
        }
        if (Choose(6) == 0) {
            ItemData& bubble = *cell.add_itemdata();
            bubble.set_itemtype(BubbleItem);
            bubble.set_layercount(1 + Choose(2));
        }
        if (Choose(12) == 0) cell.add_itemdata()->set_itemtype(Choose(2) ? IvyItem : ChainItem);
    }

    /// Returns null for holes, outside the board, and where a large or grouped obstacle stands.
    CellData* FreeCell(LevelData& level, GridPoint place) const {
        if (place.x < 0 || place.x >= level.width() || place.y < 0 || place.y >= level.height()) return nullptr;
        CellData* const cell = level.mutable_columndata(place.x)->mutable_celldata(place.y);
        return cell->exist() && std::ranges::count(_taken, place) == 0 ? cell : nullptr;
    }

    void TryAddLargeObstacle(LevelData& level) {
        ItemData record;
        WriteObstacle(record, AnyOf(LargeObstacles));
        record.set_layercount(2 + Choose(3));
        // The running number sets each object apart from the others. It also goes up if the
        // obstacle then finds no room, which only leaves a gap.
        record.set_variation(++_objects);
        // One colour for each layer.
        for (int i = 0; i < record.layercount(); ++i) record.add_colorarray(1 + Choose(3));

        const GridPoint anchor{Choose(level.width()), Choose(level.height())};
        std::vector<GridPoint> places{anchor};
        for (const GridPoint offset : ObstacleRules::CoveredCells(record)) places.push_back(anchor + offset);
        // All places are checked before any is cleared, so an obstacle that doesn't fit leaves the
        // board as it was.
        if (!std::ranges::all_of(places, [&](GridPoint place) { return FreeCell(level, place); })) return;
        // Every covered cell is emptied, but only the anchor holds the record.
        for (const GridPoint place : places) FreeCell(level, place)->clear_itemdata();
        *FreeCell(level, anchor)->add_itemdata() = record;
        _taken.insert(_taken.end(), places.begin(), places.end());
    }

    /// Its cells follow a random walk.
    void AddGroupedObstacle(LevelData& level) {
        ItemData record;
        WriteObstacle(record, AnyOf(GroupedObstacles));
        record.set_itemgroupid(++_objects);
        record.set_variation(_objects);
        record.set_layercount(record.itemtype() == BillboardItem ? 2 : 1 + Choose(5));
        GridPoint place{Choose(level.width()), Choose(level.height())};
        // The walk takes 1 to 8 steps and goes on across holes, taken cells and the outside of the
        // board without placing anything there. The obstacle can therefore have fewer cells than
        // steps, or none.
        for (int i = 1 + Choose(8); i > 0; --i) {
            if (CellData* const cell = FreeCell(level, place)) {
                auto& items = *cell->mutable_itemdata();
                // A free cell has at least its main item, so the range is never negative. A wall
                // is added on top of that item; the other types replace it.
                items.DeleteSubrange(1, items.size() - 1);
                if (record.itemtype() != WallItem) items.Clear();
                *items.Add() = record;
                _taken.push_back(place);
            }
            place =
                place + DirectionExtensions::GridVector(DirectionExtensions::OrthogonalDirections[size_t(Choose(4))]);
        }
    }

    void AddGroups(LevelData& level, int colors) {
        GroupData& cubes = *level.add_groupdata();
        cubes.set_groupid(Cubes);
        cubes.set_selectablecount(colors);
        for (int color = 1; color <= colors; ++color) {
            ItemRatioData& cube = *cubes.add_itemratiodata();
            cube.set_ratio(1);
            cube.mutable_itemdata()->set_itemtype(CubeItem);
            cube.mutable_itemdata()->set_color(color);
        }
        GroupData& all = *level.add_groupdata();
        all.set_groupid(Anything);
        // Must match the records added below: one for cubes, one for each of the 14 loose
        // obstacles and four special items, 19 in all.
        all.set_selectablecount(1 + int(std::size(LooseObstacles)) + 4);
        // Returns a reference into the level, so the caller fills in the new record in place.
        const auto add = [&](float ratio) -> ItemData& {
            ItemRatioData& record = *all.add_itemratiodata();
            record.set_ratio(ratio);
            return *record.mutable_itemdata();
        };
        // The ratios add up to 20 + 14 * 0.3 + 4 * 0.5 = 26.2, of which cubes have about three
        // quarters.
        add(20).set_groupid(Cubes);
        for (const int type : LooseObstacles) WriteObstacle(add(0.3f), type);
        for (int i = 0; i < 4; ++i) WriteSpecialItem(add(0.5f));
    }

    void AddGoals(LevelData& level) {
        const auto add = [&](int type, int amount) {
            GoalData& goal = *level.add_goaldata();
            goal.set_goaltype(type);
            goal.set_amount(amount);
        };
        add(GoalType::YellowCubeGoal, 10 + Choose(200));
        // Goes through the item types by number and gives two in three of those that have a goal a
        // random amount. The goals don't depend on what stands on the board.
        for (int type = BalloonItem; type <= GloveItem; ++type) {
            ItemData record;
            record.set_itemtype(type);
            const int goalType = GoalTypeExtensions::ToGoalType(record);
            if (goalType != GoalType::None && Choose(3)) add(goalType, 1 + Choose(20));
        }
    }

    std::mt19937 _chance;
    // The cells of all large and grouped obstacles placed so far, which FreeCell refuses.
    std::vector<GridPoint> _taken;
    int _objects = 0;
};

}  // namespace

std::shared_ptr<LevelData> MakeRandomLevel(uint32_t seed) { return Maker(seed).Make(); }
