/*
 * Simulates taps on a small board of letters and searches for a short way to clear its goals.
 * `Solve` copies a board for each of its `Moves` and plays the move with `Tap`, which pops a group
 * or fires a special item and then lets everything fall. The results are ranked by `Remaining`. A
 * tap whose outcome would be random returns false, and its copy is dropped.
 */
#include "compose_parties/PuzzleBoard.h"

#include <unordered_set>

namespace {

/// A rocket or a magnet that a move has made. Its effect is random, so it must never go off.
constexpr char Uncertain = '?';
// Groups of 5 or 6 make a rocket, 7 or 8 a bomb, and 9 or more a magnet.
constexpr size_t RocketGroup = 5, BombGroup = 7, MagnetGroup = 9;

bool IsCube(char c) { return c == 'y' || c == 'r' || c == 'b' || c == 'g' || c == 'p'; }
bool IsSpecial(char c) { return c == 'H' || c == 'R' || c == 'B' || c == Uncertain; }
bool IsCrate(char c) { return c == 'c' || c == 'C'; }
unsigned BitOf(char colour) { return 1u << (colour - 'a'); }
void Damage(char& c) { c = c == 'C' ? 'c' : '.'; }

std::array<GridPoint, 4> Neighbours(GridPoint p) {
    return {{{p.x - 1, p.y}, {p.x + 1, p.y}, {p.x, p.y - 1}, {p.x, p.y + 1}}};
}

}  // namespace

PuzzleBoard::PuzzleBoard(const std::vector<std::string>& rows, const std::string& goalColours)
    : _width(int(rows.front().size())), _height(int(rows.size())) {
    if (_width > MaxSide || _height > MaxSide) throw std::runtime_error("the puzzle is too large");
    // The rows start at the top but y counts from the bottom, so y 0 reads the last row. All rows
    // must be as wide as the first.
    for (int y = 0; y < _height; ++y)
        for (int x = 0; x < _width; ++x) At({x, y}) = rows[size_t(_height - 1 - y)][size_t(x)];
    for (const char colour : goalColours) _goalColours |= BitOf(colour);
}

char PuzzleBoard::Peek(GridPoint cell) const {
    const bool isInside = cell.x >= 0 && cell.x < _width && cell.y >= 0 && cell.y < _height;
    return isInside ? _cells[size_t(cell.x * MaxSide + cell.y)] : '#';
}

int PuzzleBoard::Remaining() const {
    int hits = 0;
    for (size_t i = 0; i < _cells.size(); ++i) {
        const char c = _cells[i];
        // Cells are stored column by column, so the remainder is the bird's height: at y 3 it
        // counts 4. This makes the search prefer boards on which birds have sunk.
        if (c == 'd') hits += 1 + int(i % MaxSide);  // roughly what lies below it
        hits += c == 'C' ? 2 : c == 'c' || c == 'a' || (IsCube(c) && _goalColours & BitOf(c));
    }
    return hits;
}

PuzzleBoard::Taps PuzzleBoard::GroupAt(GridPoint cell) const {
    Taps group{cell};
    // The list grows while it is walked, so it needs an index: `push_back` would invalidate
    // iterators.
    for (size_t i = 0; i < group.size(); ++i)
        for (const GridPoint next : Neighbours(group[i]))
            if (Peek(next) == Peek(cell) && std::ranges::find(group, next) == group.end()) group.push_back(next);
    return group;
}

PuzzleBoard::Taps PuzzleBoard::Moves() const {
    Taps moves;
    PuzzleBoard unvisited = *this;
    for (int x = 0; x < _width; ++x) {
        for (int y = 0; y < _height; ++y) {
            const char c = unvisited.Peek({x, y});
            if (IsSpecial(c)) moves.push_back({x, y});
            // Looking right and up is enough. The scan goes from left to right and upwards, so the
            // first cell it meets of a group can have no member to its left or below.
            if (!IsCube(c) || (Peek({x + 1, y}) != c && Peek({x, y + 1}) != c)) continue;
            moves.push_back({x, y});
            for (const GridPoint member : GroupAt({x, y})) unvisited.At(member) = '.';
        }
    }
    return moves;
}

void PuzzleBoard::Pop(GridPoint cell) {
    const Taps group = GroupAt(cell);
    Taps hit;
    for (const GridPoint member : group) {
        At(member) = '.';
        // Obstacles are collected first and damaged once each, however many members they touch. A
        // `C` beside three cubes of the group becomes `c` and is not destroyed.
        for (const GridPoint next : Neighbours(member))
            if ((Peek(next) == 'a' || IsCrate(Peek(next))) && std::ranges::find(hit, next) == hit.end())
                hit.push_back(next);
    }
    for (const GridPoint obstacle : hit) Damage(At(obstacle));
    if (group.size() >= RocketGroup)
        At(cell) = group.size() >= BombGroup && group.size() < MagnetGroup ? 'B' : Uncertain;
}

bool PuzzleBoard::Fire(GridPoint cell) {
    // The cell is emptied before anything else, so that two special items within each other's
    // reach don't fire each other forever.
    const char special = std::exchange(At(cell), '.');
    if (special == Uncertain) return false;
    // A rocket covers its whole row or column, and a bomb the 3 by 3 cells around it. Cells
    // outside the board read as holes and are left alone.
    const int reachX = special == 'H' ? MaxSide : special == 'B', reachY = special == 'R' ? MaxSide : special == 'B';
    for (int x = cell.x - reachX; x <= cell.x + reachX; ++x) {
        for (int y = cell.y - reachY; y <= cell.y + reachY; ++y) {
            const char c = Peek({x, y});
            if (IsSpecial(c) && !Fire({x, y})) return false;
            if (IsCube(c) || IsCrate(c) || c == 'a') Damage(At({x, y}));
        }
    }
    return true;
}

void PuzzleBoard::Fall() {
    for (int x = 0; x < _width; ++x) {
        int lowestFree = 0;
        for (int y = 0; y < _height; ++y) {
            const char c = Peek({x, y});
            // Crates don't fall, so whatever is above one comes to rest on it.
            if (IsCrate(c)) lowestFree = y + 1;
            if (IsCrate(c) || c == '.' || c == '#') continue;
            At({x, y}) = '.';
            // This comes before the bird is put back, so the next piece takes the free place. In a
            // column of `r`, `d`, `b` from the bottom, popping `r` lets the bird out and `b` lands
            // at y 0.
            if (c == 'd' && lowestFree == 0) continue;  // it has reached the bottom
            while (Peek({x, lowestFree}) == '#') ++lowestFree;
            At({x, lowestFree++}) = c;
        }
    }
}

bool PuzzleBoard::NeedsShuffle() const {
    return std::ranges::count_if(_cells, IsCube) > 1 &&
           std::ranges::none_of(Moves(), [this](GridPoint p) { return IsCube(Peek(p)); });
}

bool PuzzleBoard::Tap(GridPoint cell) {
    if (IsCube(Peek(cell))) {
        Pop(cell);
    } else {
        // Special items side by side would combine, which this model doesn't cover, so such a tap
        // is refused.
        const bool isCombo = std::ranges::any_of(Neighbours(cell), [this](GridPoint p) { return IsSpecial(Peek(p)); });
        if (isCombo || !Fire(cell)) return false;
    }
    Fall();
    return Remaining() == 0 || !NeedsShuffle();
}

std::optional<PuzzleBoard::Taps> PuzzleBoard::Solve(int maxMoves, size_t width) const {
    struct Line {
        PuzzleBoard board;
        Taps taps;
        int remaining = 0;
    };
    std::vector<Line> beam{{*this}};
    std::unordered_set<size_t> seen;
    for (int move = 0; move < maxMoves; ++move) {
        std::vector<Line> next;
        for (const Line& line : beam) {
            for (const GridPoint cell : line.board.Moves()) {
                PuzzleBoard board = line.board;
                if (!board.Tap(cell)) continue;
                // A board seen before was reached in no more moves, so the later line can go. Only
                // hashes are kept: a collision could lose a line but not produce a wrong solution.
                if (!seen.insert(std::hash<std::string_view>()({board._cells.data(), board._cells.size()})).second)
                    continue;
                next.push_back({board, line.taps, board.Remaining()});
                next.back().taps.push_back(cell);
                if (next.back().remaining == 0) return next.back().taps;
            }
        }
        // Lines that are equally good stay in the order in which they were found, which keeps the
        // search repeatable.
        std::ranges::stable_sort(next, {}, &Line::remaining);
        if (next.size() > width) next.erase(next.begin() + ptrdiff_t(width), next.end());
        beam = std::move(next);
    }
    return std::nullopt;
}
