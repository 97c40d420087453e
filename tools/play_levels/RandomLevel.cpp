#include "play_levels/RandomLevel.h"

#include <random>

#include "board/goals/GoalType.h"
#include "board/loading/LevelDataRules.h"
#include "items/ItemType.h"
#include "protocol/level/LevelData.pb.h"

using namespace Data::Level;

namespace {

constexpr int Obstacles[] = {
    ItemType::BalloonItem, ItemType::CrateItem,      ItemType::LanternItem,     ItemType::ColorBalloonItem,
    ItemType::GnomeItem,   ItemType::ColorCrateItem, ItemType::PomegranateItem, ItemType::FlowerItem,
    ItemType::JarItem,     ItemType::PiggyItem,      ItemType::OysterItem,      ItemType::MailboxItem,
};
enum Group { Cubes = 1, Anything };

class Maker {
public:
    explicit Maker(uint32_t seed) : _chance(seed) {}

    std::shared_ptr<LevelData> Make() {
        auto level = std::make_shared<LevelData>();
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
                cell.set_exist((x == 0 && y == 0) || Choose(8) > 0);
                if (cell.exist()) FillCell(cell, crowd);
            }
            column.mutable_autofillcolumndata()->set_groupid(Choose(3) ? Cubes : Anything);
        }
        LevelDataRules::Complete(*level);
        return level;
    }

private:
    int Choose(int count) { return std::uniform_int_distribution<int>(0, count - 1)(_chance); }

    void WriteObstacle(ItemData& record, int type) {
        record.set_itemtype(type);
        record.set_color(1 + Choose(3));
        record.set_variation(Choose(2));
        record.set_layercount(type == ItemType::OysterItem ? 4 : 1 + Choose(3));
    }
    void WriteSpecialItem(ItemData& record) {
        record.set_itemtype(ItemType::RocketItem + Choose(4));
        if (record.itemtype() == ItemType::MagnetItem) record.set_color(1 + Choose(3));
        if (record.itemtype() == ItemType::RocketItem) record.set_orientation(Choose(2));
    }

    void FillCell(CellData& cell, int crowd) {
        ItemData& main = *cell.add_itemdata();
        const int kind = Choose(100);
        if (kind < crowd)
            WriteObstacle(main, Obstacles[Choose(int(std::size(Obstacles)))]);
        else if (kind < crowd + 10)
            WriteSpecialItem(main);
        else
            main.set_groupid(Cubes);
        if (Choose(8) == 0) {
            ItemData& cage = *cell.add_itemdata();
            cage.set_itemtype(ItemType::CageItem);
            cage.set_layercount(1 + Choose(2));
        }
        if (Choose(6) == 0) {
            ItemData& bubble = *cell.add_itemdata();
            bubble.set_itemtype(ItemType::BubbleItem);
            bubble.set_layercount(1 + Choose(2));
        }
    }

    void AddGroups(LevelData& level, int colors) {
        GroupData& cubes = *level.add_groupdata();
        cubes.set_groupid(Cubes);
        cubes.set_selectablecount(colors);
        for (int color = 1; color <= colors; ++color) {
            ItemRatioData& cube = *cubes.add_itemratiodata();
            cube.set_ratio(1);
            cube.mutable_itemdata()->set_itemtype(ItemType::CubeItem);
            cube.mutable_itemdata()->set_color(color);
        }
        GroupData& all = *level.add_groupdata();
        all.set_groupid(Anything);
        all.set_selectablecount(1 + int(std::size(Obstacles)) + 4);
        const auto add = [&](float ratio) -> ItemData& {
            ItemRatioData& record = *all.add_itemratiodata();
            record.set_ratio(ratio);
            return *record.mutable_itemdata();
        };
        add(20).set_groupid(Cubes);
        for (const int type : Obstacles) WriteObstacle(add(0.3f), type);
        for (int i = 0; i < 4; ++i) WriteSpecialItem(add(0.5f));
    }

    void AddGoals(LevelData& level) {
        const auto add = [&](int type, int amount) {
            GoalData& goal = *level.add_goaldata();
            goal.set_goaltype(type);
            goal.set_amount(amount);
        };
        add(GoalType::YellowCubeGoal, 10 + Choose(200));
        for (const int type : Obstacles) {
            ItemData record;
            record.set_itemtype(type);
            if (Choose(2)) add(GoalTypeExtensions::ToGoalType(record), 1 + Choose(20));
        }
    }

    std::mt19937 _chance;
};

}  // namespace

std::shared_ptr<LevelData> MakeRandomLevel(uint32_t seed) { return Maker(seed).Make(); }
