#pragma once

#include <string>

namespace Data::Level {
class LevelData;
}

/// The invariants that all readers of a level rely on. Levels can come from outside the game, so each one is checked
/// when it is read.
class LevelDataRules {
public:
    static constexpr int MaxSize = 50;  // columns, rows

    /// Describes the first rule that the level breaks; returns an empty string if it is valid.
    static std::string FindFault(const Data::Level::LevelData& levelData);
    /// Fills in what a valid file may omit: layers, refills, plane machine targets.
    static void Complete(Data::Level::LevelData& levelData);
};
