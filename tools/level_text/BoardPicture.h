#pragma once

#include <string>
#include <utility>
#include <vector>

#include "protocol/level/LevelData.pb.h"

/// The notation for boards, shared by level texts and tests. assets/Levels/README.md describes it. Mistakes throw
/// `LevelTextError`.
namespace BoardPicture {

/// The group that `*` draws from.
inline constexpr int DefaultGroup = 1;

struct Row {
    std::vector<std::string> cells;
    /// Where the row stands in its file, for error messages.
    int line = 0;
};

/// The items of one cell in the order written: "U*k2" is a bubble, a random item and a double cage.
std::vector<Data::Level::ItemData> ReadItems(std::string_view cell);
/// Like `ReadItems`, for places that take exactly one item. "." is the record that stands for no item.
Data::Level::ItemData ReadItem(std::string_view word);

/// Sets the level's size and cells from rows given top first. Numbers the stones, billboards, walls and gloves that
/// the picture leaves unnumbered.
void Read(const std::vector<Row>& rows, Data::Level::LevelData& level);

/// The offsets of the cells that a large item covers besides its own.
std::vector<std::pair<int, int>> CoveredCells(const Data::Level::ItemData& item);

}  // namespace BoardPicture
