/*
 * Checks the text form of levels: how a whole text becomes a level record, how single items and
 * joined objects are read, and which messages mistakes give. Read parses a text written on one
 * line, then Numbers or Describe shrinks the outcome to a short string, so that a case is one
 * input beside one expected string. The last test goes further and looks for design mistakes in
 * levels that parse without an error.
 */
#include "level_text/LevelText.h"

#include <google/protobuf/text_format.h>

#include "level_text/BoardPicture.h"
#include "level_text/LevelCheck.h"

using Data::Level::LevelData;

namespace {

/// In these tests a slash stands for a line break.
LevelText Read(std::string text) {
    std::replace(text.begin(), text.end(), '/', '\n');
    return LevelText::Read(text);
}

std::string Describe(const LevelTextError& mistake) { return std::to_string(mistake.Line) + ": " + mistake.what(); }

/// One number for the last item of each cell, in reading order.
std::string Numbers(const LevelData& level, int (Data::Level::ItemData::*field)() const) {
    std::string numbers;
    // Cell 0 of a column is the bottom one, so the top row of the picture has the highest y. Cells
    // without items add nothing, and there is no separator, so the result is only clear for
    // numbers of one digit.
    for (int y = level.height() - 1; y >= 0; --y)
        for (const auto& column : level.columndata())
            if (const auto& items = column.celldata(y).itemdata(); !items.empty())
                numbers += std::to_string((*items.rbegin().*field)());
    return numbers;
}

}  // namespace

TEST(LevelText, BecomesTheLevelFile) {
    // The crate goal has no amount, so it is counted: one crate on the board, whose two layers
    // don't matter, and two in the queue of column 0 give 3. The colours become group 1, which *
    // refers to, and a key sign stands for a whole stack of items, here three in one cell.
    const LevelText text = Read(R"(
        # A comment.
        moves 12
        difficulty super hard
        goals crate, red 7
        limit balloon 3
        colours r b
        group 2 = *, a 0.25, pick 1
        refill *2 none
        queue 0 = 2c .
        planes none
        risk-moves 5 4
        risk-coins 50 75-3
        entrances 1
        exits 0
        target-score 900
        countdowns 2.5-4
        seconds 60
        theme water
        key @ = bUk2
        | #  @ |
        | c2 . |)");
    LevelData expected;
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(R"(
        Width: 2 Height: 2 Move: 12 levelDifficulty: 2 version: "1" PlaneMachineTargets: -1
        GoalData { GoalType: 2 Amount: 3 } GoalData { GoalType: 11 Amount: 7 } CountOfData { GoalType: 1 Amount: 3 }
        GroupData { GroupId: 1 SelectableCount: 2
            ItemRatioData { ItemData { ItemType: 1 Color: 2 } Ratio: 1 }
            ItemRatioData { ItemData { ItemType: 1 Color: 3 } Ratio: 1 } }
        GroupData { GroupId: 2 SelectableCount: 1
            ItemRatioData { ItemData { GroupId: 1 } Ratio: 1 } ItemRatioData { ItemData { ItemType: 16 } Ratio: 0.25 } }
        ColumnData { CellData { Exist: true ItemData { ItemType: 17 LayerCount: 2 } } CellData { }
            PredefinedFillColumnData: [{ ItemType: 17 }, { ItemType: 17 }, { ItemType: -1 }]
            AutoFillColumnData { GroupId: 2 } }
        ColumnData { CellData { Exist: true } CellData { Exist: true
            ItemData: [{ ItemType: 1 Color: 3 }, { ItemType: 18 }, { ItemType: 22 LayerCount: 2 }] } }
        RiskMoves: [5, 4] RiskCoins: ["50", "75-3"] LabyrinthEntrances: 1 LabyrinthExits: 0
        ReflexTargetScore: 900 ReflexCountdowns: "2.5-4" RescueLevelDuration: 60 RescueLevelTheme: 1)",
                                                              &expected));
    // Protobuf messages have no operator==, so their printed forms are compared, which also shows
    // the difference when the test fails.
    EXPECT_EQ(text.level.DebugString(), expected.DebugString());
}

TEST(LevelText, ReadsWhatFollowsALetter) {
    // Records print their fields in the order of the message, not of the word: in "Lv4" the v is
    // orientation 5 and the 4 the layer count. Parts left out get defaults, so a bare ' means
    // variation 1, and "Wy" has 10 layers and scale 1.
    const std::pair<const char*, const char*> cases[] = {
        {"Cg2", "ItemType: 26 Color: 4 LayerCount: 2"},
        {"Lv4", "ItemType: 33 Orientation: 5 LayerCount: 4"},
        {"Vb<12'2", "ItemType: 46 Color: 3 Orientation: 7 LayerCount: 12 Variation: 2"},
        {"Erry", "ItemType: 29 LayerCount: 3 ColorArray: 2 ColorArray: 2 ColorArray: 1"},
        {"m'", "ItemType: 44 Variation: 1"},
        {"Wy20:3(1.5,0,-1)", "ItemType: 41 Color: 1 LayerCount: 20 ItemGroupId: 3 Scale: 1.5 Offset: 0 Offset: -1"},
        {"Wy", "ItemType: 41 Color: 1 LayerCount: 10 Scale: 1 Offset: 0 Offset: 0"},
    };
    for (const auto& [word, record] : cases) EXPECT_EQ(BoardPicture::ReadItem(word).ShortDebugString(), record);
}

TEST(LevelText, NumbersJoinedObjectsAndCollectors) {
    using Data::Level::ItemData;
    // Touching S cells share a number even if their layers differ. The written :1 is kept and not
    // given out again, so counting starts at 2, and the S above S:1 gets 3 instead of joining it.
    EXPECT_EQ(Numbers(Read("refill r/| S S2 r S |/| S w  w S:1 |").level, &ItemData::itemgroupid), "22032441");
    const LevelData walls = Read("refill r/goals wall/| Wr Wr Wb Wr |").level;
    // Colour separates walls as well: the blue one ends the first red wall, so the last red cell
    // starts wall 3.
    EXPECT_EQ(Numbers(walls, &ItemData::itemgroupid), "1123");
    // The second red wall gets variation 1, which tells it from the first, while the blue one
    // starts at 0 again.
    EXPECT_EQ(Numbers(walls, &ItemData::variation), "0001");
    // The goal counts joined walls, not their four cells.
    EXPECT_EQ(walls.goaldata(0).amount(), 3);
    // Collectors of one colour get different variations. Blue has '1 written on its first, so the
    // second takes the free 0. The - cells hold no item and add no digit.
    EXPECT_EQ(Numbers(Read("refill r/| Vr> - Vr< - |/| Vb>'1 - Vb< - |").level, &ItemData::variation), "0110");
}

TEST(LevelText, NamesLineAndReasonOfAMistake) {
    const std::pair<const char*, const char*> cases[] = {
        {"moves 5", "0: the level has no board"},
        {"| r r |/| r |", "2: this row has 1 cells, the first has 2"},
        {"| r r |/| r 7 |", "2: column 1: no item is written as \"7\""},
        {"| r r", "1: a row must end with |"},
        {"| - - |/| t r |", "2: column 0: the can needs a - in every further cell that it covers"},
        {"| r L>3 - |", "1: column 1: the log needs a - in every further cell that it covers"},
        {"| L>2 - L<2 |", "1: column 2: the log overlaps another large item"},
        {"| r - |", "1: column 1: no large item covers this -"},
        {"| r * |", "1: * needs a line with the colours"},
        {"colours r/| r *2 |", "2: there is no group 2"},
        {"| r |/moves many", "2: expected a number, found \"many\""},
        {"| r |/moves 1/moves 2", "3: \"moves\" is given twice"},
        {"| r |/move 1", "2: unknown statement \"move\""},
        {"| r |/goals cage 3", "2: there is no goal \"cage\""},
        {"| r |/goals crate", "2: the board holds no crate to count: give an amount"},
        {"| r |/queue 1 = r", "2: there is no column 1"},
        {"| r r r |/refill r b", "2: expected one item for all columns, or one for each"},
    };
    for (const auto& [text, expected] : cases) {
        try {
            Read(text);
            ADD_FAILURE() << "no mistake found in " << text;
        } catch (const LevelTextError& mistake) {
            EXPECT_EQ(Describe(mistake), expected);
        }
    }
}

TEST(LevelCheck, FindsDesignMistakes) {
    // An empty expected string means that no mistake may be found. The name matters as much as the
    // board: the crate is accepted in Level007 but not in Level006, and the bubble is refused in
    // ReflexLevel001 but not in CoinLevel001.
    const struct {
        const char *name, *text, *expected;
    } cases[] = {
        {"Level007", "goals crate/| * * c |", ""},
        {"Level006", "goals crate/| * * c |", "2: players don't know the crate before level 7"},
        {"Level011", "goals red 9/| * * *k |", "2: players don't know the cage before level 12"},
        {"Level040", "goals red 9/refill *2/group 2 = *, l/| * * |",
         "2: players don't know the lantern before level 41"},
        {"ReflexLevel001", "| * * *U |", "1: players don't know the bubble before level 26"},
        {"CoinLevel001", "| * * *U |", ""},
        {"RescueLevel013", "| * * *U |", "1: players don't know the bubble before level 26"},
        {"RescueLevel006", "| * * |", "0: the game opens no level of this name"},
        {"Level100", "goals red 9/| r b *k *v * |", "2: the board has no first move"},
        {"Level100", "goals red 9/| r b R |", ""},
        {"Level100", "goals crate 2/| * * c3 |", "1: the level supplies only 1 for the goal crate"},
        {"Level100", "goals green 2/| * * g |", "1: the level supplies only 1 for the goal green"},
        {"Level100", "goals balloon 50/refill *2/group 2 = *, a/| * * |", ""},
        {"Level500", "goals balloon 50/| * * n |", ""},
        {"Level500", "goals red 9/| * * e |", "2: the popcorn needs the goal popcorn"},
        {"Level100", "goals bird/| * * * |/| * * d |", "3: a bird starts at the bottom"},
        {"Level100", "goals red 9/refill * none/| * * |", "2: column 1 gets no new cubes and would stay empty"},
        {"Level700", "goals red 9/| * * *Wg |",
         "2: column 2: the wall never leaves, so nothing refills the cells below it"},
        {"Level100", "goals red 9/| * * a c l q G |", "0: the level has more than four kinds of obstacle"},
    };
    for (const auto& [name, text, expected] : cases) {
        std::string found;
        // The common lines go behind the case's own text, so they don't shift the line numbers in
        // the expected messages. Without the colours, a * on the board would not parse.
        for (const LevelTextError& mistake : FindDesignMistakes(Read(std::string(text) + "/moves 9/colours r b"), name))
            found += Describe(mistake);
        EXPECT_EQ(found, expected) << name << ": " << text;
    }
}
