/*
 * Checks the rules for obstacles that cover several cells or belong to groups. One sound level is
 * read from text, each case damages a copy of it, and LevelDataRules::FindFault must return
 * exactly the expected text, or an empty one for a harmless change.
 */
#include "board/goals/GoalType.h"
#include "board/loading/LevelDataRules.h"
#include "items/ItemType.h"
#include "level_text/LevelText.h"

using namespace Data::Level;

TEST(ObstacleRules, RefuseObstaclesThatCannotBeBuilt) {
    // N at (0, 1) covers two by two cells and the log at (1, 0) covers two to the right; each dash
    // marks a covered cell. The walls at (3, 2) and (4, 2) form one group, and (4, 1) is a hole.
    const LevelData sound = LevelText::Read("moves 9\ngoals red 9\ncolours r b\n"
                                            "| - -   . *Wr9 *Wr9 |\n"
                                            "| N -   . .    #    |\n"
                                            "| . L>2 - .    .    |")
                                .level;
    const auto cell = [](LevelData& level, int x, int y) { return level.mutable_columndata(x)->mutable_celldata(y); };
    // The item added last to a cell. The cell must hold at least one, as rbegin() of an empty list
    // can't be dereferenced.
    const auto last = [&](LevelData& level, int x, int y) { return &*cell(level, x, y)->mutable_itemdata()->rbegin(); };
    // Sets the type and nothing else, so colour, layers and orientation keep their defaults.
    const auto add = [&](LevelData& level, int x, int y, int type) {
        cell(level, x, y)->add_itemdata()->set_itemtype(type);
    };
    struct Case {
        const char* fault;
        std::function<void(LevelData&)> damage;
    };
    // The log's layer count is its length: with 5 it would reach from x = 1 to x = 5, past the
    // last column 4. With orientation 1 it points up into (1, 1), which N covers.
    const Case cases[] = {
        {"", [](LevelData&) {}},
        {"0 of goal 4", [](LevelData& l) { l.add_goaldata()->set_goaltype(GoalType::BirdGoal); }},
        {"",
         [](LevelData& l) {
             // A bird goal with amount 0 is refused by itself, as in the case before, but accepted
             // beside a goal for bird houses.
             l.add_goaldata()->set_goaltype(GoalType::BirdGoal);
             l.mutable_goaldata(0)->set_goaltype(GoalType::BirdHouseGoal);
         }},
        {"", [&](LevelData& l) { add(l, 1, 1, ItemType::BubbleItem); }},
        {"CanTossItem in cell (4, 0) sticks out of the board",
         [&](LevelData& l) { add(l, 4, 0, ItemType::CanTossItem); }},
        {"TotemItem in cell (4, 0) sticks out of the board", [&](LevelData& l) { add(l, 4, 0, ItemType::TotemItem); }},
        {"LogItem in cell (1, 0) sticks out of the board", [&](LevelData& l) { last(l, 1, 0)->set_layercount(5); }},
        {"GiantKeyItem in cell (0, 0) overlaps another item",
         [&](LevelData& l) { add(l, 0, 0, ItemType::GiantKeyItem); }},
        {"LogItem in cell (1, 0) overlaps another item", [&](LevelData& l) { last(l, 1, 0)->set_orientation(1); }},
        {"GiantGnomeItem in cell (0, 1) shares its cell", [&](LevelData& l) { add(l, 0, 1, ItemType::CageItem); }},
        {"GiantGnomeItem in cell (0, 1) has 5 layers", [&](LevelData& l) { last(l, 0, 1)->set_layercount(5); }},
        {"LogItem in cell (1, 0) has no straight direction", [&](LevelData& l) { last(l, 1, 0)->set_orientation(2); }},
        {"PopsicleItem in cell (0, 1) lacks the colour of a bottle",
         [&](LevelData& l) { last(l, 0, 1)->set_itemtype(ItemType::PopsicleItem); }},
        {"WallItem in cell (3, 2) has no group", [&](LevelData& l) { last(l, 3, 2)->clear_itemgroupid(); }},
        {"WallItem in cell (3, 2) has no colour", [&](LevelData& l) { last(l, 3, 2)->clear_color(); }},
        {"WallItem in cell (4, 2) differs from its group in colour or order",
         [&](LevelData& l) { last(l, 4, 2)->set_color(3); }},
        {"GloveItem in cell (4, 0) has the colour and order of another",
         [&](LevelData& l) {
             // Two gloves pointing up, alike in colour and with the order left unset in both, so
             // the second one clashes with the first.
             for (const int x : {3, 4}) {
                 add(l, x, 0, ItemType::GloveItem);
                 last(l, x, 0)->set_color(2);
                 last(l, x, 0)->set_orientation(1);
                 // A glove also covers the cell above it. At x = 4 that is the hole, which has to
                 // become a cell, or the case would not be about colour and order alone.
                 cell(l, x, 1)->set_exist(true);
             }
         }},
        {"StoneItem is in a refill or a random group",
         [](LevelData& l) {
             // Such an obstacle may be placed on the board but not fall in from above.
             l.mutable_columndata(0)->add_predefinedfillcolumndata()->set_itemtype(ItemType::StoneItem);
         }},
    };
    for (const auto& [fault, damage] : cases) {
        // Works on a copy, so the sound level serves all cases unchanged.
        LevelData level = sound;
        damage(level);
        EXPECT_EQ(LevelDataRules::FindFault(level), fault);
    }
}
