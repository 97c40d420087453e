/*
 * Checks the two steps that level data passes before a board is built from it. FindFault returns a
 * text for the first problem it reports, or an empty one if the level is acceptable; Complete then
 * fills in what was omitted. Both work on the message alone, so no engine or board is needed here.
 */
#include "board/loading/LevelDataRules.h"

#include "board/MakeLevel.h"
#include "protocol/MessageCodec.h"

using namespace Data::Level;

TEST(LevelDataRules, RefuseWhatWouldBreakTheGame) {
    // The cell at (0, 0) holds the sole item of the small level, a cube of type 1 and colour 3.
    const auto corner = [](LevelData& level) {
        return level.mutable_columndata(0)->mutable_celldata(0)->mutable_itemdata(0);
    };
    // The fault is compared as a whole, so a changed wording or a different problem found first
    // fails the case. An empty fault means that the change must be accepted.
    struct Case {
        const char* fault;
        std::function<void(LevelData&)> damage;
    };
    // Extreme numbers are here because later code computes with them: INT_MIN, for one, has no
    // positive counterpart in an int, and a huge height or layer count would turn into that many
    // objects.
    const Case cases[] = {
        {"", [](LevelData&) {}},
        {"a board of 0 x 2 cells", [](LevelData& l) { l.set_width(0); }},
        {"a board of 2 x 100000000 cells", [](LevelData& l) { l.set_height(100'000'000); }},
        {"1 columns instead of 2", [](LevelData& l) { l.mutable_columndata()->RemoveLast(); }},
        {"column 1 has 1 cells instead of 2",
         [](LevelData& l) { l.mutable_columndata(1)->mutable_celldata()->RemoveLast(); }},
        {"no cell exists",
         [](LevelData& l) {
             // Each cell is switched off; with a single one left the level would pass this rule.
             for (auto& column : *l.mutable_columndata())
                 for (auto& cell : *column.mutable_celldata()) cell.set_exist(false);
         }},
        {"column 0 has nothing to refill it with",
         [](LevelData& l) { l.mutable_columndata(0)->clear_autofillcolumndata(); }},
        {"",
         [](LevelData& l) {
             // The same omission as in the case before, but an entrance above column 0 makes up
             // for the missing refill.
             l.mutable_columndata(0)->clear_autofillcolumndata();
             l.add_labyrinthentrances(0);
         }},
        {"unknown group 1 in the refill of column 0", [](LevelData& l) { l.clear_groupdata(); }},
        {"group 1 exists twice", [](LevelData& l) { *l.add_groupdata() = l.groupdata(0); }},
        {"group 1 selects 3 of 2 candidates", [](LevelData& l) { l.mutable_groupdata(0)->set_selectablecount(3); }},
        {"group 1 has a candidate without an item",
         [](LevelData& l) { l.mutable_groupdata(0)->mutable_itemratiodata(1)->clear_itemdata(); }},
        {"group 1 has a ratio of NaN",
         [](LevelData& l) { l.mutable_groupdata(0)->mutable_itemratiodata(0)->set_ratio(NAN); }},
        {"unknown item 99 in cell (0, 0)", [&](LevelData& l) { corner(l)->set_itemtype(99); }},
        {"unknown item 8 in cell (0, 0)",
         [&](LevelData& l) { corner(l)->set_itemtype(8); }},  // combos are made by players
        {"item 1 of colour 0 in cell (0, 0)", [&](LevelData& l) { corner(l)->clear_color(); }},
        {"item 17 of colour 32 in cell (0, 0)",
         [&](LevelData& l) {
             // Type and colour are changed together, because the allowed colours depend on the
             // type.
             corner(l)->set_itemtype(17);
             corner(l)->set_color(32);
         }},
        {"1000000 layers in cell (0, 0)", [&](LevelData& l) { corner(l)->set_layercount(1'000'000); }},
        {"unknown goal 0", [](LevelData& l) { l.add_goaldata(); }},
        {"goal 11 exists twice", [](LevelData& l) { *l.add_goaldata() = l.goaldata(0); }},
        {"-2147483648 of goal 11", [](LevelData& l) { l.mutable_goaldata(0)->set_amount(INT_MIN); }},
        {"two rules for the count of goal 1",
         [](LevelData& l) {
             // The fault is the repetition: both rules name goal 1.
             for (int i = 0; i < 2; ++i) l.add_countofdata()->set_goaltype(1);
         }},
        {"2000000000 moves", [](LevelData& l) { l.set_move(2'000'000'000); }},
        {"-1 moves", [](LevelData& l) { l.set_move(-1); }},
        {"no goal", [](LevelData& l) { l.clear_goaldata(); }},
        {"0 of goal 11", [](LevelData& l) { l.mutable_goaldata(0)->set_amount(0); }},
        {"",
         [](LevelData& l) {
             // Coin targets replace the goals, so an empty goal list is fine here.
             l.clear_goaldata();
             l.add_riskcoins("50");
         }},
        {"item 18 can't fall into column 1",
         [](LevelData& l) { l.mutable_columndata(1)->add_predefinedfillcolumndata()->set_itemtype(18); }},
        {"item 18 can't fall into column 0",
         [](LevelData& l) { l.mutable_groupdata(0)->mutable_itemratiodata(1)->mutable_itemdata()->set_itemtype(18); }},
        {"a labyrinth gate in column 2", [](LevelData& l) { l.add_labyrinthexits(2); }},
        {"",
         [](LevelData& l) {
             // The first coin target is a plain number, later ones are two whole numbers joined by
             // a dash. A countdown always needs both parts, and its first may have a fraction.
             l.add_riskcoins("50");
             l.add_riskcoins("75-3");
             l.add_reflexcountdowns("2.5-4");
         }},
        {"unreadable coin target 75-2000000000",
         [](LevelData& l) {
             // 2000000000 still fits into an int, so it is refused for its size and not because it
             // overflows.
             l.add_riskcoins("50");
             l.add_riskcoins("75-2000000000");
         }},
        {"unreadable coin target 7.5-3",
         [](LevelData& l) {
             // The fraction that a countdown may have is not allowed in a coin target.
             l.add_riskcoins("50");
             l.add_riskcoins("7.5-3");
         }},
        {"unreadable countdown 2.5", [](LevelData& l) { l.add_reflexcountdowns("2.5"); }},
    };
    for (const auto& [fault, damage] : cases) {
        // A fresh level for each case, so that damages don't add up.
        LevelData level = MakeSmallLevel();
        damage(level);
        EXPECT_EQ(LevelDataRules::FindFault(level), fault);
    }
}

TEST(LevelDataRules, FillInOmittedValues) {
    LevelData level = MakeSmallLevel();
    // A column without a refill is given one with item type -1, so later code finds the field set.
    level.mutable_columndata(0)->clear_autofillcolumndata();
    // 0 and -5 are replaced by 10, while 12 and the special value -1 stay as they are.
    for (const int target : {12, 0, -5, -1}) level.add_planemachinetargets(target);
    LevelDataRules::Complete(level);
    // The small level doesn't state a layer count; an omitted one becomes 1.
    EXPECT_EQ(level.columndata(0).celldata(0).itemdata(0).layercount(), 1);
    EXPECT_EQ(level.columndata(0).autofillcolumndata().itemtype(), -1);
    EXPECT_EQ(std::vector<int>(level.planemachinetargets().begin(), level.planemachinetargets().end()),
              (std::vector{12, 10, 10, -1}));
}
