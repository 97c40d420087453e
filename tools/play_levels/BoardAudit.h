#pragma once

#include <cstdint>
#include <string>

class Grid;

/// What must hold whenever a board rests and the level goes on.
class BoardAudit {
public:
    /// Every fault in a line of its own; empty for a sound board. Locks that are still held, dead items in cells, and
    /// items that were lent by a pool or made for the board and stand nowhere.
    static std::string FindFaults(const Grid& grid);
    /// Some seconds later: effects, and whatever else a pool has lent, that have not gone back.
    static std::string FindLeftEffects(const Grid& grid);

    /// Of everything that decides how the board goes on.
    static uint64_t Checksum(const Grid& grid);
};
