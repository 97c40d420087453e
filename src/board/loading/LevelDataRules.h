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
    /// The same for the rules of a `LevelType`, which a file does not state: it is known when the level is selected.
    static std::string FindFaultForMode(const Data::Level::LevelData& levelData, int levelType);
    /// Fills in what a valid file may omit: layers, refills, plane machine targets.
    static void Complete(Data::Level::LevelData& levelData);
};
