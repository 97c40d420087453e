#pragma once

#include <string>

namespace Data::Level {
class LevelData;
}

/// What everybody who reads a level relies on. Levels also come from outside the game, so each is checked once, when it
/// is read.
class LevelDataRules {
public:
    static constexpr int MaxSize = 50;  // columns, rows

    /// The first rule that the level breaks, in words; empty when it is sound.
    static std::string FindFault(const Data::Level::LevelData& levelData);
    /// Writes out what a sound file may leave open: layers, refills, plane machine targets.
    static void Complete(Data::Level::LevelData& levelData);
};
