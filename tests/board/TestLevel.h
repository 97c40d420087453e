#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "items/ItemType.h"
#include "play_levels/BareBoard.h"

class Cell;
class Grid;
class ItemBase;
class Level;
namespace Data::Level {
class LevelData;
}

/// A board written as a small picture, played by taps and compared as a picture:
///
///     TestLevel level("rr/rrg");       // rows from the top; short rows end with empty cells
///     level.Tap(0, 0);                 // column 0, row 0: bottom left
///     level.RunUntilSettled();
///     EXPECT_EQ(level.Picture(), ".../..g");
///
/// No window, nothing falls in from above, no goal that could end the level, no shuffle: unless the options say so.
///
///     y r b g p o   cubes: yellow, red, blue, green, purple, orange
///     R H B M P     upright rocket, rocket lying across, bomb, magnet, plane machine; pictures show every rocket as R
///     .             an existing, empty cell
///     #             a hole in the board
///     other letters obstacles with one layer, as listed in assets/Levels/README.md
///
/// A picture with blanks between its cells is read like the board of a level file, so it can give layers, colours,
/// directions and stacks: "c2 Cb - -/rk gU t4 -".
class TestLevel {
public:
    struct Options {
        int moves = 50;
        std::vector<std::pair<int, int>> goals = {};  // goal type, amount
        /// By column, from the left: what falls in, the first letter first.
        std::vector<std::string> refill = {};
        /// The colours of the random cubes that follow, e.g. "rgb".
        std::string endlessRefill = {};
        /// Items on the floor or above the main ones: pictures as large as the board.
        std::string floor = {}, ceil = {};
        /// Shuffles the board when no match is left, or ends the level.
        bool shuffles = false;
        uint32_t seed = 1;
        /// For `Engine().Screenshot`.
        bool graphics = false;
        /// For `Engine().Heard`.
        bool listening = false;
        /// Applies final changes to the level data.
        std::function<void(Data::Level::LevelData&)> adjust = {};
    };
    explicit TestLevel(std::string_view picture);
    TestLevel(std::string_view picture, Options options);

    /// Presses and releases on the cell, as a finger does.
    void Tap(int x, int y);
    void Step(int frames = 1);
    /// Steps until nothing moves and no lock is held, and fails the test on timeout, or if `BoardAudit` finds a fault.
    void RunUntilSettled(float seconds = 30);
    /// Won, lost, or waiting for a dialog.
    bool IsOver() const;
    /// A new attempt at the same level.
    void Retry();
    /// Closes the level; it must not be queried afterwards.
    void Leave() { _board.Quit(); }

    /// Returns the logical items; short rows are padded with '.'.
    std::string Picture(ItemLayer layer = ItemLayer::Main) const;
    /// Hashes all state that affects play. Equal seeds and taps give equal checksums, frame for frame.
    uint64_t Checksum() const;

    ::Level& Level() const;
    ::Grid& Grid() const;
    Cell& At(int x, int y) const;
    ItemBase* ItemAt(int x, int y) const;
    TestEngine& Engine() { return _board.Engine(); }

private:
    void HoldShuffles();
    void Audit() const;

    BareBoard _board;
    const bool _shuffles;
};
