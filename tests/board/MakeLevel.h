/*
 * Builds level messages for tests from protobuf's text format, either any given text or a small
 * valid level that tests then change.
 */
#pragma once

#include <google/protobuf/text_format.h>

#include "protocol/level/LevelData.pb.h"

/// A level from text protobuf.
inline Data::Level::LevelData MakeLevel(const std::string& text) {
    // A text that can't be parsed fails the test but doesn't end it; the caller still gets a
    // message, perhaps partly filled.
    Data::Level::LevelData level;
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &level)) << text;
    return level;
}

/// Two columns of two cells; cubes of group 1 fall in.
inline Data::Level::LevelData MakeSmallLevel() {
    // Cell (1, 1) leaves out Exist and so is a hole.
    return MakeLevel(R"(
        Width: 2 Height: 2 Move: 9 version: "small"
        GoalData { GoalType: 11 Amount: 5 }
        GroupData { GroupId: 1 SelectableCount: 2
            ItemRatioData { ItemData { ItemType: 1 Color: 1 } Ratio: 1 }
            ItemRatioData { ItemData { ItemType: 1 Color: 2 } Ratio: 3 } }
        ColumnData { CellData { Exist: true ItemData { ItemType: 1 Color: 3 } } CellData { Exist: true } AutoFillColumnData { GroupId: 1 } }
        ColumnData { CellData { Exist: true } CellData { } AutoFillColumnData { GroupId: 1 } })");
}
