#pragma once

#include <string>
#include <vector>

#include "app/util/Direction.h"

namespace Data::Level {
class ItemData;
class LevelData;
}  // namespace Data::Level

/// The rules that a level file must keep for obstacles that have a shape, a group or a limited number of layers.
class ObstacleRules {
public:
    /// Returns the first broken rule in words, or an empty string. The board's size and items must have been checked.
    static std::string FindFault(const Data::Level::LevelData& levelData);

    /// The cells that an item covers besides its own, relative to that one.
    static std::vector<GridPoint> CoveredCells(const Data::Level::ItemData& item);
};
