#pragma once

#include <map>
#include <string>
#include <vector>

#include "protocol/level/LevelData.pb.h"

/// A level read from its source text. assets/Levels/README.md describes the notation.
struct LevelText {
    Data::Level::LevelData level;
    /// The line of each board row, by y.
    std::vector<int> rowLines;
    /// The last line of each kind of statement, by its first word.
    std::map<std::string, int, std::less<>> statementLines;

    /// Throws `LevelTextError` at the first mistake.
    static LevelText Read(std::string_view text);

    /// 0 when the text has no such statement.
    int LineOf(std::string_view statement) const;
};

/// How much the board and the queues of a level hold for a goal, not counting random items.
int CountForGoal(const Data::Level::LevelData& level, int goalType);
