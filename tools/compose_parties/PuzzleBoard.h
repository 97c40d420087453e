#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "app/util/Direction.h"

/// A quick model of a small board without refill, for searching. It knows only moves whose outcome is certain, and
/// every solution found here is replayed on the real board before it is kept.
///
/// Letters: y r b g p cubes, a balloon, c and C crates of one and two layers, d bird, H and R rockets, B bomb, # hole.
class PuzzleBoard {
public:
    using Taps = std::vector<GridPoint>;

    /// The rows start at the top. The goals are all obstacles, and all cubes of `goalColours`.
    PuzzleBoard(const std::vector<std::string>& rows, const std::string& goalColours);

    /// A beam search: returns the shortest solution that it finds while keeping `width` boards for each move.
    std::optional<Taps> Solve(int maxMoves, size_t width) const;
    /// One cell of every group and special item.
    Taps Moves() const;
    /// Returns false, and leaves the board unusable, if the outcome would depend on luck.
    bool Tap(GridPoint cell);
    /// The number of hits that the goals still need.
    int Remaining() const;

private:
    static constexpr int MaxSide = 9;
    using Cells = std::array<char, MaxSide * MaxSide>;

    char& At(GridPoint cell) { return _cells[size_t(cell.x * MaxSide + cell.y)]; }
    /// Outside the board there are holes.
    char Peek(GridPoint cell) const;
    Taps GroupAt(GridPoint cell) const;
    void Pop(GridPoint cell);
    bool Fire(GridPoint cell);
    void Fall();
    bool NeedsShuffle() const;

    Cells _cells{};
    int _width = 0, _height = 0;
    unsigned _goalColours = 0;  // a bit for each letter
};
